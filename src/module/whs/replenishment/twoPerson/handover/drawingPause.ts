import type { App } from '@/app/App'

/** Covers the page for a moment while a new code comes up, so that nobody takes it for the one before. */
export function drawingPause(app: App): void {
  void app.busy(app.life.wait(500), 'Đang tạo mã QR…')
}
