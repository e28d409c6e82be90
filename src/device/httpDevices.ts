/** A box that could not be asked, or whose answer says so. Its JSON is shown to the worker. */
export class FailedPost extends Error {
  constructor(
    /** HTTP status; 0 when nothing answered. */
    readonly status: number,
    readonly error: string,
  ) {
    super(error)
  }
}

/** Whether a post failed because no box is there. */
export function isUnreachable(failure: unknown): boolean {
  const status = (failure as Partial<FailedPost> | null)?.status
  return status === 0 || status === 404
}

/**
 * JSON posts to boxes on the distribution centre's own network. They leave through the phone, since a box does not
 * allow requests of web pages.
 */
export interface HttpDevices {
  /** Body of a successful answer, as text or decoded already; rejects with a `FailedPost`. `timeout` is in milliseconds. */
  post(url: string, json: string, timeout: number): Promise<string | object>
}

/** A browser reaches only the boxes that allow it to. */
export const browserHttpDevices: HttpDevices = {
  async post(url, json, timeout) {
    let status = 0
    let answer = ''
    try {
      const headers = { 'Content-Type': 'application/json' }
      const reply = await fetch(url, { method: 'POST', headers, body: json, signal: AbortSignal.timeout(timeout) })
      answer = await reply.text()
      status = reply.status
      if (reply.ok) return answer
    } catch (error) {
      answer = String(error)
    }
    throw new FailedPost(status, answer)
  },
}
