import { features } from 'web-features'

/** The oldest that the app runs in: Android's web view and iOS. */
const oldest = { chromium: 109, iOS: 16.4 }

/** What stays although it is dated later. */
const kept = [
  // It is older than its date.
  'AbortSignal.timeout_static',
  // Playwright looks with it whether something can be seen.
  'Element.checkVisibility',
  // An iPhone's shell brings files of its own.
  'FileSystemFileHandle.createWritable',
  'FileSystemWritableFileStream',
]

/**
 * Runs in the page, before the app: takes away what came after the oldest browsers, so that the app can't rely on it.
 * What Safari never had stays, and so do CSS, events and options.
 */
export const becomeOldestBrowser = `(${remove})(${JSON.stringify(newerNames())})`

function remove(names: string[]): void {
  for (const name of names) {
    const path = name.replace('_static', '').split('.')
    const last = path.pop()!
    const member = last.startsWith('@@') ? Reflect.get(Symbol, last.slice(2)) : last
    const owner = path.reduce((from: object, part) => Reflect.get(from, part) ?? {}, globalThis)
    Reflect.deleteProperty(owner, member)
    if (!name.endsWith('_static')) Reflect.deleteProperty(Reflect.get(owner, 'prototype') ?? {}, member)
  }
}

/** Such as "URLPattern", "Array.toSorted", "URL.canParse_static" and "Intl.Locale.getWeekInfo". */
function newerNames(): string[] {
  const newer = new Set<string>()
  for (const feature of Object.values(features)) {
    if (feature.kind !== 'feature') continue
    for (const [key, { support }] of Object.entries(feature.status.by_compat_key ?? {})) {
      const name = /^(?:api|javascript\.builtins)\.(?:Window\.)?((?:Intl\.)?\w+(?:\.[@\w]+)?)$/.exec(key)?.[1]
      const isNewer = Number(support.chrome_android) > oldest.chromium || Number(support.safari_ios) > oldest.iOS
      if (name && support.safari_ios && isNewer) newer.add(name.replace('TypedArray', 'Int8Array.__proto__'))
    }
  }
  // The members of a class go, or stay, with it.
  const isMember = (name: string) => name.includes('.') && newer.has(name.replace(/\.[^.]+$/, ''))
  return [...newer].filter((name) => !isMember(name) && !kept.includes(name))
}
