import { FailedRequest } from './Http'

export const networkText = 'Kiểm tra lại kết nối mạng và thử lại, xin cảm ơn!'
export const wifiText = 'Wifi mất kết nối hoặc kết nối chậm. Vui lòng tắt-bật wifi và thử lại.'
/** The server has answered, so it may have done what it was asked. */
export const unreadableText =
  'Không đọc được trả lời của máy chủ. Vui lòng thử lại, nếu vẫn gặp lỗi hãy báo IT, xin cảm ơn!'

/** A failure in the form in which the server refuses. Callers differ in where they look for the text. */
export function asRefusal(text: string, member: 'Message' | 'messageError' | 'Mesage' = 'Message') {
  return { IsError: true, [member]: text }
}

export const wifiFailure = () => asRefusal(wifiText, 'messageError')

/** Its text is the JSON of what is known about the request. */
export function requestFailure({ status, responseText, timedOut } = new FailedRequest(200)) {
  return asRefusal(
    JSON.stringify({
      readyState: status > 0 ? 4 : 0,
      status,
      statusText: timedOut ? 'timeout' : 'error',
      responseText,
    }),
  )
}

/** Whether a `requestFailure` tells that the time ran out. */
export function hasTimedOut(failure: unknown): boolean {
  return failureText(failure).includes('"statusText":"timeout"')
}

/** The text for the worker in whatever an operation rejected with, or in an answer that refuses. */
export function failureText(failure: unknown): string {
  if (typeof failure !== 'object' || failure === null) return String(failure ?? '')
  const { Message, messageError, Mesage, message } = failure as Record<string, unknown>
  return String(Message || messageError || Mesage || message || '')
}
