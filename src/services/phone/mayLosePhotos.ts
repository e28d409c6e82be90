import type { App } from '@/app/App'

/** Asks, whichever way a page is left, before it drops photos that were taken and not saved. */
export function mayLosePhotos(app: App): Promise<boolean> {
  return app.confirm('Hình chưa lưu sẽ mất. Bạn vẫn muốn thoát?')
}
