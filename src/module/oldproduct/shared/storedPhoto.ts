import type { App } from '@/app/App'

/** Where the picture server has a photo of a returned device. Without such a server a placeholder stands for it. */
export function storedPhoto(app: App, size: 'Thumbnail' | 'Mobile', file: string): string {
  const { images } = app.settings.servers
  return images ? `${images}/may-cu/${size}/${file}` : 'images/noimage.png'
}
