/**
 * What both halves of the app keep on the device: the session file, and which module the user is handed over to.
 * The app's version decides in which of the two folders it looks for the file, so it stands in both.
 */
const folders = ['', 'files']

/** The rights come with the menu. `module`: a route name such as "whs"; an empty list lets the app decide; without one the home page stays. */
export async function keepSession({ currentUser: { Permission: _, ...currentUser }, ...others }, module) {
  const session = { currentUser, ...others }
  for (const folder of folders) {
    const file = await (await userData(folder)).getFileHandle('user.txt', { create: true })
    const writer = await file.createWritable()
    await writer.write(JSON.stringify(session))
    await writer.close()
  }
  if (module === undefined) localStorage.removeItem('switchpage_module')
  else localStorage.setItem('switchpage_module', JSON.stringify(module))
}

/** The session of whoever is signed in, or null. */
export async function readSession() {
  try {
    const file = await (await userData(folders[0])).getFileHandle('user.txt')
    return JSON.parse(await (await file.getFile()).text())
  } catch {
    return null
  }
}

export async function removeSession() {
  for (const folder of folders) await (await userData(folder)).removeEntry('user.txt').catch(() => {})
}

async function userData(folder) {
  const root = await navigator.storage.getDirectory()
  const parent = folder ? await root.getDirectoryHandle(folder, { create: true }) : root
  return parent.getDirectoryHandle('userdata', { create: true })
}
