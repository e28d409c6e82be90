import createPurifier from 'dompurify'
import type { Settings } from '@/app/settings'

/** What takes input, styles the whole page, or loads by rules of its own. The text inside a form stays. */
const droppedTags = [
  ...['form', 'input', 'button', 'select', 'option', 'optgroup', 'datalist', 'textarea', 'label'],
  ...['style', 'dialog', 'template', 'audio', 'video', 'source', 'track'],
]
const droppedAttributes = ['srcset', 'popover']
const loadingAttributes = ['src', 'background']

/**
 * HTML from a server, without scripts, forms, style sheets, and whatever would be loaded from a host that is neither the
 * app's nor one of its servers. Classes, `style` and `data-*` stay.
 */
export function cleanMarkup(html: string, { servers }: Settings): string {
  const hosts = [location.href, ...Object.values(servers)].map((address) => parsed(address)?.host)
  const mayLoad = (address: string) => {
    const url = parsed(address)
    return url?.protocol === 'data:' || Boolean(url?.host && hosts.includes(url.host))
  }
  const purifier = createPurifier(window)
  purifier.addHook('afterSanitizeAttributes', (element) => {
    for (const name of loadingAttributes)
      if (element.hasAttribute(name) && !mayLoad(element.getAttribute(name)!)) element.removeAttribute(name)
    if (element.hasAttribute('style')) cleanStyle(element as HTMLElement, mayLoad)
    if (element.hasAttribute('href')) openBesideApp(element)
  })
  return purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: droppedTags,
    FORBID_ATTR: droppedAttributes,
  })
}

/** Judges the declarations as the browser has read them, so that no spelling hides an address. */
function cleanStyle(element: HTMLElement, mayLoad: (address: string) => boolean): void {
  const { style } = element
  for (const property of [...style]) {
    const value = style.getPropertyValue(property)
    const rest = value.replace(/url\("([^"\\()]*)"\)/g, (url, address: string) => (mayLoad(address) ? '' : url))
    // With a variable in it, a value keeps its own spelling, and the parts of a shorthand have none yet.
    if (value === '' || /(url|src|image|image-set)\(|\\/i.test(rest)) style.removeProperty(property)
  }
  element.setAttribute('style', style.cssText)
}

/** A foreign page never takes the app's own window, where it could pass for the app. */
function openBesideApp(link: Element): void {
  const url = parsed(link.getAttribute('href')!)
  if (!url?.host || url.host === location.host) return
  link.setAttribute('target', '_blank')
  link.setAttribute('rel', 'noopener noreferrer')
}

function parsed(address: string): URL | undefined {
  try {
    return new URL(address, location.href)
  } catch {
    return undefined
  }
}
