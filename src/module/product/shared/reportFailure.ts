import type { App } from '@/app/App'

export interface FailureWording {
  /** In the error log. */
  caption: string
  parameter?: string
  /** For the seller; absent: the caption, with a request to try again. */
  text?: string
}

/** For what no rule foresaw, such as a reply of another form: the seller is told, and the error log keeps the reason. */
export function reportFailure(app: App, error: unknown, { caption, parameter = '', text }: FailureWording): void {
  app.alert(text ?? caption + ', vui lòng thử lại')
  app.errorLog.AddErrorLocal(caption, String(error), parameter)
}
