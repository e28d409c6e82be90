import createPurifier from 'dompurify'
import type { App } from '@/app/App'
import { readUrl } from '@/lib/readUrl'

/** What takes input, styles the whole page, or loads by rules of its own. The text inside a form stays. */
const droppedTags = [
  ...['form', 'input', 'button', 'select', 'option', 'optgroup', 'datalist', 'textarea', 'label'],
  ...['style', 'dialog', 'template', 'audio', 'video', 'source', 'track'],
]
/** An `id` would also become a property of the window, where the app looks for its native shell. */
const droppedAttributes = ['srcset', 'popover', 'id']
const loadingAttributes = ['src', 'background']

/**
 * Makes HTML from a server fit to be shown: without scripts, forms, style sheets, and whatever would be loaded from a host
 * that is neither the app's nor one of its servers. Classes, `style` and `data-*` stay.
 */
export class MarkupCleaner {
  /** One for all texts: to make it takes longer than to clean one. */
  readonly #purifier = createPurifier(window)
  readonly #hosts: (string | undefined)[]

  constructor({ settings }: App) {
    this.#hosts = [location.href, ...Object.values(settings.servers)].map(
      (address) => readUrl(address, location.href)?.host,
    )
    this.#purifier.setConfig({
      USE_PROFILES: { html: true },
      FORBID_TAGS: droppedTags,
      FORBID_ATTR: droppedAttributes,
    })
    this.#purifier.addHook('afterSanitizeAttributes', (element) => this.#cleanAttributes(element))
  }

  clean(html: string): string {
    return this.#purifier.sanitize(html)
  }

  #cleanAttributes(element: Element): void {
    for (const name of loadingAttributes)
      if (element.hasAttribute(name) && !this.#mayLoad(element.getAttribute(name)!)) element.removeAttribute(name)
    // Like an `id`; only the name of a picture's map is needed.
    if (element.localName !== 'map') element.removeAttribute('name')
    if (element.hasAttribute('style')) this.#cleanStyle(element as HTMLElement)
    if (element.hasAttribute('href')) openBesideApp(element)
  }

  /** Judges the declarations as the browser has read them, so that no spelling hides an address. */
  #cleanStyle(element: HTMLElement): void {
    const { style } = element
    for (const property of [...style]) {
      const value = style.getPropertyValue(property)
      const rest = value.replace(/url\("([^"\\()]*)"\)/g, (url, address: string) => (this.#mayLoad(address) ? '' : url))
      // With a variable in it, a value keeps its own spelling, and the parts of a shorthand have none yet.
      if (value === '' || /(url|src|image|image-set)\(|\\/i.test(rest)) style.removeProperty(property)
    }
    element.setAttribute('style', style.cssText)
  }

  #mayLoad(address: string): boolean {
    const url = readUrl(address, location.href)
    return url?.protocol === 'data:' || Boolean(url?.host && this.#hosts.includes(url.host))
  }
}

/** A foreign page never takes the app's own window, where it could pass for the app. */
function openBesideApp(link: Element): void {
  const url = readUrl(link.getAttribute('href')!, location.href)
  if (!url?.host || url.host === location.host) return
  link.setAttribute('target', '_blank')
  link.setAttribute('rel', 'noopener noreferrer')
}
