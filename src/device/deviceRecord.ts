import { isInShell } from './nativeShell'

/** What the device says of itself. */
export interface DeviceRecord {
  /** "Android", "iOS", … */
  platform: string
  model: string
  uuid: string
  /** Version of its operating system. */
  version: string
}

/** Where the browser keeps the id that it gave this device. */
const uuidKey = 'device_uuid'

/** What newer browsers tell in place of a precise user agent. */
interface AgentData {
  getHighEntropyValues(names: string[]): Promise<{ model?: string; platformVersion?: string }>
}

/** `platform` is what a plain browser passes for. */
export async function browserRecord(platform: string): Promise<DeviceRecord> {
  const told = fromUserAgent(navigator.userAgent)
  const { userAgentData } = navigator as { userAgentData?: AgentData }
  const precise =
    told.platform === 'Android'
      ? await userAgentData?.getHighEntropyValues(['model', 'platformVersion']).catch(() => undefined)
      : undefined
  return {
    platform: (isInShell() && told.platform) || platform,
    model: precise?.model || told.model,
    uuid: uuid(),
    version: precise?.platformVersion || told.version,
  }
}

/** A browser on a computer gives its own name and version; its platform stays open. */
export function fromUserAgent(agent: string): { platform: string; model: string; version: string } {
  const android = /Android ([\d.]+); (.+?)(?: Build|[;)])/.exec(agent)
  if (android) return { platform: 'Android', model: android[2]!, version: android[1]! }
  const ios = /(iPhone|iPad|iPod).*? OS ([\d_]+)/.exec(agent)
  if (ios) return { platform: 'iOS', model: ios[1]!, version: ios[2]!.replaceAll('_', '.') }
  const browser = /(Firefox|Edg|Chrome|Safari)\/([\d.]+)/.exec(agent)
  return { platform: '', model: browser?.[1] ?? '', version: browser?.[2] ?? '' }
}

function uuid(): string {
  const known = localStorage.getItem(uuidKey)
  if (known) return known
  const made = Array.from(crypto.getRandomValues(new Uint8Array(8)), (byte) => byte.toString(16).padStart(2, '0')).join(
    '',
  )
  try {
    localStorage.setItem(uuidKey, made)
  } catch (reason) {
    console.warn('a full phone gets another id with the next start:', reason)
  }
  return made
}
