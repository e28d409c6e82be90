import { nextTick, type Directive } from 'vue'

/**
 * `v-get-focus="wanted"`: the element takes the focus whenever `wanted` turns true. To ask again, turn it off in
 * between; `@blur="wanted = false"` does so.
 */
export const vGetFocus = whenWanted((element) => void nextTick(() => element.focus()))

/** `v-focus="wanted"`: the same, half a second later, when a page that moves in has come to rest. */
export const vFocus = whenWanted((element) => void setTimeout(() => element.focus(), 500))

function whenWanted(takeFocus: (element: HTMLElement) => void): Directive<HTMLElement, boolean | undefined> {
  return {
    mounted: (element, { value }) => value && takeFocus(element),
    updated: (element, { value, oldValue }) => value && !oldValue && takeFocus(element),
  }
}

/** `v-center-image` on an image in a square as wide as itself: one that is wider than high stands in its middle. */
export const vCenterImage: Directive<HTMLImageElement> = {
  mounted(image) {
    image.addEventListener('load', () => {
      if (image.width > image.height) image.style.marginTop = (image.width - image.height) / 2 + 'px'
    })
  },
}

/**
 * `v-search-control:600="screen.search"` on an input: runs 600 ms after the last key that left a text in it, or as soon as
 * the input is left before; 500 without a number.
 */
export const vSearchControl: Directive<HTMLInputElement, () => void> = {
  mounted(input, { value: search, arg = '500' }) {
    let timer: ReturnType<typeof setTimeout> | undefined
    function run() {
      if (timer && input.isConnected) search()
      clearTimeout(timer)
      timer = undefined
    }
    function wait() {
      if (input.value === '') return
      clearTimeout(timer)
      timer = setTimeout(run, Number(arg))
    }
    // A text that is pasted comes without a key.
    for (const change of ['input', 'keyup']) input.addEventListener(change, wait)
    input.addEventListener('blur', run)
  },
}

/** Where a finger is on an element, and how far it has come since it touched down, in pixels. */
export interface Touched {
  type: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel'
  x: number
  y: number
  deltaX: number
  deltaY: number
}

/** `v-toucharea="(touch) => (screen.touch = touch)"`: tells of every touch from start to end. */
export const vToucharea: Directive<HTMLElement, (touch: Touched) => void> = {
  mounted(element, { value: tell }) {
    let start = { clientX: 0, clientY: 0 }
    const touched = (event: TouchEvent) => {
      const { clientX: x, clientY: y } = event.changedTouches[0]!
      if (event.type === 'touchstart') start = event.changedTouches[0]!
      tell({ type: event.type as Touched['type'], x, y, deltaX: x - start.clientX, deltaY: y - start.clientY })
    }
    for (const type of ['touchstart', 'touchmove', 'touchend', 'touchcancel'] as const)
      element.addEventListener(type, touched, { passive: true })
  },
}
