/**
 * For a request by which the server keeps areas or goods for the picker. `keep` notes it, also when no answer came: the
 * server may have done it, and then only this picker can give them back.
 */
export async function keptUnlessRefused<Reply extends { IsError: boolean }>(
  request: Promise<Reply>,
  keep: () => void,
): Promise<Reply> {
  let isRefused = false
  try {
    const reply = await request
    isRefused = reply.IsError
    return reply
  } finally {
    if (!isRefused) keep()
  }
}
