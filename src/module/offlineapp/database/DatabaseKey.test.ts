import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { DatabaseKey } from './DatabaseKey'

test('a key is kept encoded and comes back as it was', async () => {
  const { app, device } = testApp()
  // Reversing undoes itself, so one function serves both directions, and the stored text still
  // differs from the key. Encoding gets rows, decoding gets their JSON, hence the `parse` below.
  const turned = (rows: { key: string }[]) =>
    JSON.stringify(rows.map(({ key }) => ({ key, value: [...key].reverse().join('') })))
  Object.assign(device.services, {
    'ZORVITextSecurity.Encode': turned,
    'ZORVITextSecurity.Decode': (rows: string) => turned(JSON.parse(rows)),
  })
  const keys = app.use(DatabaseKey)
  expect(await keys.GetPassword()).toEqual({ result: false, objDecode: null, message: 'File chưa có dữ liệu' })
  expect(await keys.CreatePassword('chìa khóa')).toEqual({ result: true, message: '' })
  expect(device.content.get('data/userdata/data.txt')).not.toContain('chìa khóa')
  expect((await keys.GetPassword()).objDecode![0]!.value).toBe('chìa khóa')
  delete device.services['ZORVITextSecurity.Decode']
  expect(await keys.GetPassword()).toMatchObject({
    result: false,
    objDecode: null,
    message: 'no service ZORVITextSecurity',
  })
})
