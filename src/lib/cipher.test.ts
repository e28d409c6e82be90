/*
 * Checks the cipher against the `openssl` command in both directions, then alone for its random
 * salt and its refusal of damaged input.
 */
import { spawnSync } from 'node:child_process'
import { expect, test } from 'vitest'
import { decrypt, encrypt } from './cipher'

const passphrase = '1Y2P0IJ32E8E7'
/**
 * Sixteen bytes fill a block exactly, so padding adds a whole one; 700 make openssl break its
 * Base64 into lines, which `atob` skips.
 */
const texts = ['1001|Phạm Văn An|20240627.0905', '', 'sixteen bytes...', 'x'.repeat(700)]

function openssl(input: string, ...options: string[]): string {
  const run = spawnSync(
    'openssl',
    ['enc', '-aes-256-cbc', '-md', 'md5', '-a', '-pass', `pass:${passphrase}`, ...options],
    { input },
  )
  if (run.status !== 0) throw new Error(String(run.stderr))
  return String(run.stdout)
}

/**
 * `spawnSync` doesn't throw for a program it can't find but reports it in `error`.
 */
const missing = spawnSync('openssl', ['version']).error !== undefined

test('openssl reads what the app encrypts, and the app what openssl does', async ({ skip }) => {
  skip(missing, 'openssl is not installed')
  for (const text of texts) {
    expect(openssl((await encrypt(text, passphrase)) + '\n', '-d')).toBe(text)
    expect(await decrypt(openssl(text), passphrase)).toBe(text)
  }
})

test('equal texts look different each time; a damaged text is refused', async () => {
  const [first, second] = [await encrypt('token', passphrase), await encrypt('token', passphrase)]
  expect(first).not.toBe(second)
  expect(await decrypt(second, passphrase)).toBe('token')
  // 32 bytes make 44 characters; the 36 left hold 27 bytes, of which 11 are cipher text: no whole
  // block.
  await expect(decrypt(first.slice(0, -8), passphrase)).rejects.toThrow()
  await expect(decrypt('dG9rZW4=', passphrase)).rejects.toThrow()
})
