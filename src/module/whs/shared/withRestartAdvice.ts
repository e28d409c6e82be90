/** What a worker reads of a failure on the device that they can't mend. Removing the app would destroy work that waits on it. */
export function withRestartAdvice(failure: string): string {
  return `${failure}. Vui lòng tắt app và mở lại. Nếu vẫn bị lỗi, vui lòng liên hệ IT, xin cảm ơn!`
}

/** Work couldn't be stored for the server. */
export const notQueued = 'Lỗi ghi nhận dữ liệu cần đồng bộ lên hệ thống'
