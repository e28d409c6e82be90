import { picturesPath } from '../../deployment/pictures'
import type { Link } from '../../guide/Guide'
import type { PracticeArea } from '../../PracticeArea'

/** The photos that the stores have sent, by their path on the picture server. */
export class Uploads {
  readonly files = new Map<string, string>()

  /** Gives the file's name. */
  keep(folder: string, base64: string): string {
    const name = `hinh-${this.files.size + 1}.jpg`
    this.files.set(`${picturesPath}/${folder}/${name}`, base64)
    return name
  }
}

export function photoLink(folder: string, name: string): Link | string {
  return name && { text: name, href: `${picturesPath}/${folder}/${name}` }
}

/** Serves them; every other picture is left to be drawn. */
export const uploads: PracticeArea = {
  routes(routes, world) {
    routes.get(picturesPath + '/*', async (c, next) => {
      const photo = world.use(Uploads).files.get(c.req.path)
      return photo ? c.body(Buffer.from(photo, 'base64'), 200, { 'Content-Type': 'image/jpeg' }) : next()
    })
  },
}
