import { readSettings, SettingsError, type Settings } from './settings'

/** How long the web server may be silent before the last good settings serve. */
const patience = 3_000

interface LoadedSettings {
  settings: Settings
  /** Why they aren't those of now. */
  trouble?: string
}

/**
 * The settings of `settings.json` beside the page. The phone keeps them once the app can use them, and they serve when the
 * web server gives none. Rejects with a `SettingsError` when it never gave any.
 */
export async function loadSettings(): Promise<LoadedSettings> {
  const fetched = fetchSettings()
  fetched.catch(() => {})
  const last = await lastSettings()
  if (!last) return { settings: await fetched }
  const silence = new Promise<never>((_, reject) => setTimeout(() => reject(new Error('no answer')), patience))
  return Promise.race([fetched, silence]).then(
    (settings) => ({ settings }),
    (reason: Error) => ({ settings: last, trouble: [reason.message, reason.cause].join(' ') }),
  )
}

async function fetchSettings(): Promise<Settings> {
  const reply = await fetch('settings.json', { cache: 'no-cache' }).catch(() => null)
  const text = reply?.status === 200 && (await reply.text().catch(() => null))
  if (!text) throw new SettingsError('Không tải được tệp settings.json.', { cause: reply?.status })
  const settings = readSettings(text)
  keep(text).catch(console.warn)
  return settings
}

/** `public/connection-error.js` reads what is kept. */
async function keep(text: string): Promise<void> {
  await (await caches.open('settings')).put('settings.json', new Response(text))
}

async function lastSettings(): Promise<Settings | null> {
  try {
    const kept = await caches.match('settings.json', { cacheName: 'settings' })
    return kept ? readSettings(await kept.text()) : null
  } catch {
    return null
  }
}
