import type { App } from '@/app/App'
import { EmailService } from './EmailService'

/** Writes a failure into the error log, under the user's name and `caption`. */
export function recordFailure(app: App, caption: string, content: string, parameters = ''): void {
  app.errorLog.AddErrorLocal(`${app.use(EmailService).user} | ${caption}`, content, parameters)
}

/** Runs a step whose unexpected failure is recorded and not shown; it then answers undefined. */
export async function recordingFailure<T>(
  app: App,
  caption: string,
  step: () => T | Promise<T>,
  parameters?: string,
): Promise<T | undefined> {
  try {
    return await step()
  } catch (error) {
    recordFailure(app, caption, String(error), parameters)
  }
}
