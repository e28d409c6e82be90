import { html } from 'hono/html'
import type { PracticeArea } from '../PracticeArea'

/** Not "/images": the app keeps pictures of its own there. */
export const picturesPath = '/pictures'

/** The picture server. What no area below answers is drawn: a tile with the file's name, in a colour of its own. */
export const pictures: PracticeArea = {
  settings: (origin) => ({ servers: { images: origin + picturesPath } }),
  routes(routes) {
    routes.get(picturesPath + '/*', async (c) => {
      const name = c.req.path.replace(/^.*\/|\.\w+$/g, '')
      const hue = [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 0)
      const tile = await html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" width="600" height="600">
        <rect width="200" height="200" fill="hsl(${hue} 45% 80%)" />
        <text x="100" y="106" text-anchor="middle" font-family="sans-serif" font-size="16">${name}</text>
      </svg>`
      return c.body(String(tile), 200, { 'Content-Type': 'image/svg+xml' })
    })
  },
}
