import './CameraView.css'
import { openDialog } from '../dialogs/openDialog'

/** The back camera over the whole page, with a way out. */
export class CameraView {
  readonly #dialog = document.createElement('dialog')
  readonly #torch: HTMLButtonElement
  readonly #says: HTMLElement
  readonly #ended = new AbortController()
  readonly video: HTMLVideoElement
  /** The worker went out, or the page did. */
  readonly closed: Promise<null>

  constructor(title: string) {
    this.#dialog.className = 'camera-view'
    this.#dialog.ariaLabel = title
    this.#dialog.innerHTML = `
      <video muted playsinline></video>
      <header>
        <h1></h1>
        <p role="status">Đang mở camera…</p>
      </header>
      <footer>
        <div class="answers"></div>
        <div>
          <button class="torch" aria-pressed="false" hidden>Đèn</button>
          <button class="out">Đóng</button>
        </div>
      </footer>`
    this.#dialog.querySelector('h1')!.textContent = title
    this.video = this.#dialog.querySelector('video')!
    this.#says = this.#dialog.querySelector('p')!
    this.#torch = this.#dialog.querySelector('.torch')!
    this.#dialog.querySelector<HTMLElement>('.out')!.onclick = () => this.close()
    this.closed = new Promise((resolve) => this.#ended.signal.addEventListener('abort', () => resolve(null)))
    this.#dialog.addEventListener('close', () => this.close())
    for (const event of ['popstate', 'pagechange'])
      addEventListener(event, () => this.close(), { signal: this.#ended.signal })
    document.body.append(this.#dialog)
    openDialog(this.#dialog)
    this.#dialog.onmousedown = (event) => {
      if (!(event.target instanceof HTMLInputElement)) event.preventDefault()
    }
  }

  get isClosed(): boolean {
    return this.#ended.signal.aborted
  }

  /** Resolves when the picture runs; rejects when the camera can't be had. */
  async start(): Promise<void> {
    if (!navigator.mediaDevices) throw new DOMException('no camera without a secure connection', 'NotSupportedError')
    const wanted = { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } }
    const stream = await navigator.mediaDevices.getUserMedia({ video: wanted })
    const stop = () => stream.getTracks().forEach((track) => track.stop())
    if (this.isClosed) return stop()
    this.#ended.signal.addEventListener('abort', stop)
    this.#offerTorch(stream.getVideoTracks()[0]!)
    this.video.srcObject = stream
    await this.video.play()
  }

  say(text: string): void {
    this.#says.textContent = text
  }

  /** Shows where to hold a code. */
  aim(): void {
    this.say('Đưa mã vào khung')
    this.video.insertAdjacentHTML('afterend', '<div class="sight"></div>')
  }

  /** Offers a box for a code from a keyboard or a hardware scanner. Resolves with the first one entered. */
  typedCode(): Promise<string> {
    const box = document.createElement('input')
    box.placeholder = box.ariaLabel = 'Hoặc gõ mã tại đây'
    box.autocapitalize = 'characters'
    box.spellcheck = false
    box.enterKeyHint = 'go'
    // No keyboard covers the picture before someone taps the box.
    box.inputMode = 'none'
    box.onpointerdown = () => (box.inputMode = 'text')
    const enter = document.createElement('button')
    Object.assign(enter, { className: 'next', textContent: 'Nhập', hidden: true })
    box.oninput = () => (enter.hidden = !box.value.trim())
    this.#dialog.querySelector('footer')!.prepend(box)
    this.#dialog.querySelector('.out')!.after(enter)
    // Under a message the box can't have it yet: the view gets it when that is closed.
    this.#dialog.onfocus = () => box.focus()
    box.focus()
    return new Promise((resolve) => {
      enter.onclick = () => resolve(box.value)
      box.onkeydown = (event) => {
        if (event.key !== 'Enter') return
        // Or it would press the button that gets the focus back.
        event.preventDefault()
        if (box.value.trim()) resolve(box.value)
      }
    })
  }

  /** Shows these buttons in place of earlier ones. Resolves with the caption of the pressed one. */
  ask(...captions: string[]): Promise<string> {
    return new Promise((resolve) => {
      const buttons = captions.map((caption) => {
        const button = document.createElement('button')
        return Object.assign(button, { textContent: caption, onclick: () => resolve(caption) })
      })
      this.#dialog.querySelector('.answers')!.replaceChildren(...buttons)
    })
  }

  /** Also gives the focus back to whatever had it. */
  close(): void {
    if (this.isClosed) return
    this.#ended.abort()
    this.#dialog.close()
    this.#dialog.remove()
  }

  #offerTorch(track: MediaStreamTrack): void {
    this.#torch.hidden = !('torch' in track.getCapabilities())
    this.#torch.onclick = async () => {
      const on = this.#torch.ariaPressed !== 'true'
      await track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
      this.#torch.ariaPressed = String(on)
    }
  }
}

/** What `use` makes of the camera; null when the view was closed first. The view never outlives it. */
export async function withCamera<Result>(
  title: string,
  use: (view: CameraView) => Promise<Result>,
): Promise<Result | null> {
  const view = new CameraView(title)
  try {
    return await Promise.race([view.closed, use(view)])
  } finally {
    view.close()
  }
}

/** The worker or the phone does not let the app use the camera. */
export function isRefused(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NotAllowedError'
}
