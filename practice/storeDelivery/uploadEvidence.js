/** The online half's page for evidence: it sends the records on the device, the oldest first, and removes each that was taken. */
export async function show(element, session) {
  const says = Object.assign(document.createElement('p'), { role: 'status' })
  const send = Object.assign(document.createElement('button'), { textContent: 'Gửi lên hệ thống' })
  element.style = 'display: grid; gap: 14px'

  const waiting = await evidenceFiles()
  says.textContent = `Trên máy có ${waiting.length} bản ghi chưa gửi.`
  send.hidden = waiting.length === 0
  send.onclick = async () => {
    send.disabled = true
    // Reads the folders again at the tap, so a second tap posts only what is still on the device,
    // together with records written since the page opened.
    const files = await evidenceFiles()
    const refusals = []
    for (const { folder, name, record } of files) {
      // A rejected request or an unreadable picture becomes an answer too, so one bad record does
      // not stop the rest. Only the exact text 'succeed' removes the file.
      const answer = await post(session, record).catch(() => 'Không gửi được')
      if (answer === 'succeed') await folder.removeEntry(name)
      else refusals.push(`${record.SaleOrderID}: ${answer}.`)
    }
    says.textContent = [`Đã gửi ${files.length - refusals.length} bản ghi.`, ...refusals].join(' ')
    send.disabled = false
    send.hidden = refusals.length === 0
  }
  // Only now: a tap before this would be lost.
  element.append(says, send)
}

async function post({ currentUser: { Token } }, record) {
  const picture = record.ImageBO?.Filename && (await pictureOf(record.ImageBO))
  return (await fetch('/online/evidence', { method: 'POST', body: JSON.stringify({ Token, record, picture }) })).text()
}

/** A record holds its picture as Base64, or the path of its file. */
async function pictureOf({ ImageData, Filename }) {
  // `ImageData` that ends with the file name is a path: 'a/b/x.jpg' with 'x.jpg' leaves 'a/b/',
  // whose empty last part folderAt drops.
  if (!ImageData.endsWith(Filename)) return ImageData
  const folder = await folderAt(ImageData.slice(0, -Filename.length))
  const file = await (await folder.getFileHandle(Filename)).getFile()
  // Makes one character per byte, because btoa takes no character above 255.
  return btoa(Array.from(new Uint8Array(await file.arrayBuffer()), (byte) => String.fromCharCode(byte)).join(''))
}

async function evidenceFiles() {
  const files = []
  for (const path of ['kaltudata', 'kaltudataWarranty', 'NoCloud/kaltudata', 'NoCloud/kaltudataWarranty']) {
    // A folder that cannot be opened counts as empty, so the others are still searched.
    const folder = await folderAt(path).catch(() => null)
    for await (const [name, entry] of folder ?? []) {
      // An entry that is a folder or holds no valid JSON gives null and stays where it is,
      // unlisted.
      const record = name.startsWith('statusbofile_') && (await recordIn(entry).catch(() => null))
      if (record?.ID) files.push({ folder, name, record })
    }
  }
  return files.sort((one, other) => one.record.UpdatedDate.localeCompare(other.record.UpdatedDate))
}

async function recordIn(entry) {
  return JSON.parse(await (await entry.getFile()).text())
}

async function folderAt(path) {
  let folder = await navigator.storage.getDirectory()
  for (const name of path.split('/').filter(Boolean)) folder = await folder.getDirectoryHandle(name)
  return folder
}
