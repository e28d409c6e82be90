import type { App } from '@/app/App'
import { failureText } from '@/app/failures'

/**
 * The server's answer, awaited under a cover that reads `waitText`. Undefined when there was none: the worker then reads
 * why, in the words of `failed`.
 */
export async function answerOf<Reply>(
  app: App,
  request: Promise<Reply>,
  waitText: string,
  failed: (failure: unknown) => string = failureText,
): Promise<Reply | undefined> {
  try {
    return await app.busy(request, waitText)
  } catch (failure) {
    app.alert(failed(failure))
    return undefined
  }
}

/** The same for a step that has no use for a refusal: the worker reads it, and there is no answer. */
export async function consentOf<Reply extends { IsError?: boolean }>(
  ...asked: Parameters<typeof answerOf<Reply>>
): Promise<Reply | undefined> {
  const [app] = asked
  const reply = await answerOf(...asked)
  if (!reply?.IsError) return reply
  app.alert(failureText(reply))
  return undefined
}
