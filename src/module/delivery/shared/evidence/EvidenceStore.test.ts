/*
 * Checks how evidence is named, swept and read back, by writing through the store and looking at
 * the device's files directly. Each test gets a new app and device. Files that the store would not
 * write itself, such as cut or aged ones, are put into the folder by hand.
 */
import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { EvidenceStore } from './EvidenceStore'
import { newRecord, newShot } from './records'

function evidence() {
  const { app, device } = testApp()
  return { store: app.use(EvidenceStore), content: device.content, files: device.files }
}

test('records of one second each get a file in the folder, whatever their code holds', async () => {
  const { store, content } = evidence()
  const UpdatedDate = new Date(2021, 2, 4, 5, 6, 7).toISOString()
  const records = [1, 2].map(() => ({
    ...newRecord({ StatusID: 0, SaleOrderID: '../A_1-b', DeliveryID: 9 }),
    UpdatedDate,
  }))
  await Promise.all(records.map((record) => store.CreateFile(record)))
  // Dots, slash and underscore of the code turn into hyphens, so it can't leave the folder or add
  // a separator. The time is local, day first, and month 2 is March. The second record finds the
  // name taken and gets `_2`.
  const name = 'root/kaltudata/statusbofile_0_---A-1-b_9_04032021050607'
  expect([...content.keys()]).toEqual([name, name + '_2'])
  expect(await store.readAll('delivery')).toEqual(records)
  expect(await store.readAll('warranty')).toEqual([])
})

test('damaged evidence is passed over and kept, as nobody can send it; only what is no evidence goes after five days', async () => {
  const { store, content } = evidence()
  const files = {
    statusbofile_cut: ['{"Sta', 9],
    statusbofile_null: ['null', 9],
    statusbofile_empty: ['', 5.01],
    old: ['x', 5.01],
    young: ['x', 4.99],
  } as const
  // The limit is 432,000 seconds: 5.01 days make 432,864 and go, 4.99 make 431,136 and stay. An
  // empty file goes in spite of its prefix.
  for (const [name, [text, days]] of Object.entries(files))
    content.set('root/kaltudata/' + name, new File([text], name, { lastModified: Date.now() - days * 86_400_000 }))
  await store.sweep('delivery')
  expect([...content.keys()].map((path) => path.split('/')[2])).toEqual([
    'statusbofile_cut',
    'statusbofile_null',
    'young',
  ])
  expect([await store.readAll('delivery'), await store.CheckExistFileData()]).toEqual([[], false])
  // Order 0 still makes a record, as only an undefined `SaleOrderID` is refused.
  await store.CreateFile(newRecord({ StatusID: 4, SaleOrderID: 0, DeliveryID: 0 }), 'warranty')
  expect(await store.CheckExistFileData()).toBe(true)
})

test('a photo names its file by address or path and is drawn from it, never from stored markup; an empty picture is none', async () => {
  const { store, files } = evidence()
  expect(await store.MoveOrCopyFile(new Blob([]), newShot(1, 1))).toBeNull()
  const photo = (await store.MoveOrCopyFile(new Blob(['abc']), newShot(1, 1)))!
  const markup = `<img src="file:///kaltudataimg/${photo.Filename}" onerror="alert(1)">`
  // Not every address names its file.
  const address = 'content://photos/7'
  const noAddress = () => {
    throw new Error('no address')
  }
  const photoBy = async (give: () => unknown) => {
    Object.assign(files, { address: give })
    return (await store.MoveOrCopyFile(new Blob(['abc']), newShot(1, 1)))!
  }
  const inShell = await photoBy(async () => address)
  expect([photo, inShell, await photoBy(() => address)].map(({ ImageData }) => ImageData)).toEqual([
    '/kaltudataimg/' + photo.Filename,
    address,
    address,
  ])
  for (const give of [noAddress, async () => noAddress()]) {
    const unaddressed = await photoBy(give)
    expect(unaddressed.ImageData).toBe('/kaltudataimg/' + unaddressed.Filename)
  }
  // The first three hold a dot or colon, so the file is read by `Filename`. `YWJj` is abc in
  // base64, holds neither and is drawn directly.
  for (const shown of [photo, inShell, { ...photo, ImageData: markup }, { ...photo, ImageData: 'YWJj' }])
    expect(await store.sourceOf(shown)).toBe('data:image/jpeg;base64,YWJj')
})
