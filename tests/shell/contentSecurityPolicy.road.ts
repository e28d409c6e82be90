/*
 * Appends an inline script to the signed-in page and expects the title to stay as it was and one
 * policy problem to be noted, then looks for the served policy header, word for word, in
 * docs/deployment.md.
 */
import { readFileSync } from 'node:fs'
import { test } from '@tests/support/browser'

test('the page runs nothing that was written into it, and a road notices the attempt', async ({ phone, expect }) => {
  const { page } = phone
  await phone.signIn()
  const written = await page.evaluate(() => {
    const script = Object.assign(document.createElement('script'), { textContent: 'document.title = "broken in"' })
    document.head.append(script)
    return document.title
  })
  expect(written).toBe('KALTU')
  await phone.until(() => phone.problems.length > 0, 'a problem')
  // splice(0) empties the list as it reads it, so the expected problem doesn't linger.
  expect(phone.problems.splice(0)).toEqual([expect.stringContaining('Content Security Policy')])

  const policy = (await page.request.get(phone.address)).headers()['content-security-policy']!
  expect(readFileSync('docs/deployment.md', 'utf8')).toContain(policy)
})
