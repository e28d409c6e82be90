import type { App } from '@/app/App'
import { Secrets } from '@/app/Secrets'

/** Whoever connects the phone to a computer can read its console. What holds no secret is written as it is. */
export function keepSecretsFromConsole(app: App, output: Console = console): void {
  const secrets = app.use(Secrets)
  const safe = (part: unknown) => {
    const text = textOf(part)
    const hidden = secrets.hide(text)
    return hidden === text ? part : hidden
  }
  for (const name of ['debug', 'log', 'info', 'warn', 'error'] as const) {
    const write = output[name]
    output[name] = (...parts: unknown[]) => write.apply(output, parts.map(safe))
  }
}

/** All that the console would show of it. */
function textOf(part: unknown): string {
  if (typeof part !== 'object' || part === null) return String(part)
  try {
    return (part instanceof Error ? part.stack + ' ' : '') + JSON.stringify(part)
  } catch {
    return String(part)
  }
}
