/** What a worker reads of a failure on the device that they can't mend. */
export function withRestartAdvice(failure: string): string {
  return `${failure}. Vui lòng tắt app thử lại, nếu không đc vui lòng gỡ app và tải lại trên QOMB, xin cảm ơn!`
}

/** Work couldn't be stored for the server. */
export const notQueued = 'Lỗi ghi nhận dữ liệu cần đồng bộ lên hệ thống'
