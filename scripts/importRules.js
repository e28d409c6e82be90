// Which folder may import which, as zones for `import-x/no-restricted-paths`. ARCHITECTURE.md says it in words.
import { existsSync, readdirSync } from 'node:fs'

const floors = ['shell', 'module', 'controls', 'services', 'app', 'device', 'lib'].map((name) => `src/${name}`)
const warehouse = 'src/module/whs'
/** The local database and its queue: any feature may use it. */
const engine = 'src/module/offlineapp'

const foldersIn = (path) =>
  readdirSync(path, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => `${path}/${name}`)

/** Each folder of the list is closed to those after it. */
const downOnly = (folders) =>
  folders
    .slice(1)
    .map((target, index) => ({ target, from: folders.slice(0, index + 1), message: 'Imports go down only.' }))

/** A screen is closed to all that stands beside it. */
const apart = (screens, beside) =>
  screens
    .map((from) => ({
      from,
      target: beside.filter((folder) => folder !== from),
      message: 'No screen is imported by its neighbours: move what two need into `shared`.',
    }))
    .filter(({ target }) => target.length > 0)

/** The folders of a feature or of a warehouse family are its screens, and what they share. */
function screensApart(group) {
  const folders = foldersIn(group)
  const screens = folders.filter((folder) => !folder.endsWith('/shared'))
  return apart(screens, folders)
}

const features = foldersIn('src/module')
const families = foldersIn(warehouse).filter((folder) => !/\/(shared|data)$/.test(folder))
/** A feature without routes or `shared` of its own is one screen, whatever folders it has. */
const hasScreens = (feature) => ['routes.ts', 'shared'].some((name) => existsSync(`${feature}/${name}`))

export const zones = [
  ...downOnly(floors),
  { target: 'src', from: ['practice', 'tests'], message: 'The app knows nothing of practice servers and tests.' },
  ...features
    .filter((feature) => feature !== engine)
    .map((from) => ({
      from,
      except: from === warehouse ? [] : ['shared'],
      target: features.filter((feature) => feature !== from),
      message: 'Of another feature only `shared` may be imported.',
    })),
  ...features.filter((feature) => feature !== warehouse && hasScreens(feature)).flatMap(screensApart),
  ...apart(families, foldersIn(warehouse)),
  ...downOnly([`${warehouse}/shared`, `${warehouse}/data`]),
  ...families.flatMap(screensApart),
]
