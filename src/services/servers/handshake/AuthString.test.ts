/*
 * Runs the key agreement and the auth string against a fake web service that does its own half of
 * the Diffie-Hellman exchange. `servers` gives the answering function and the keys it worked out,
 * by guid; `signedIn` puts a user record into the app. The tests then decrypt what the app made
 * with the service's key, because each exchange draws new primes and no key can be written down
 * beforehand.
 */
import { modPow } from 'bigint-crypto-utils'
import { describe, expect, test } from 'vitest'
import { decrypt } from '@/lib/cipher'
import { testApp } from '@tests/support/testApp'
import { failed } from '../failed'
import { operationsAt } from '../webOperations'
import { webService } from '../webServices'
import { AuthString } from './AuthString'
import { DiffieHellman, toNumber, toText } from './DiffieHellman'
import { CreateIV } from './timeStamp'

const Notices = webService({
  Read: operationsAt('/')<object, string>('Read', 'd', 'Lỗi Read'),
})

/** The mobile web services: agree on a key and answer every operation with "ok". */
function servers({ refuse = false } = {}) {
  const keys: Record<string, string> = {}
  const answer = (url: string, { body }: { body: unknown }) => {
    if (!url.endsWith('/HandShake.asmx/KeyExchange')) return { d: 'ok' }
    if (refuse) return new Response('', { status: 500 })
    // The order is that of `GenerateRequest`: prime, generator, public number.
    const [p, g, A] = (body as { strClientResponse: string }).strClientResponse.split('|').map(toNumber)
    // Counts the exchanges, so a second one would show as "guid-2".
    const guid = `guid-${Object.keys(keys).length + 1}`
    // A^12345 mod p equals what `HandleResponse` gets from g^12345 and its own exponent. The
    // capitals of `toText` matter, as the text itself is the passphrase.
    keys[guid] = toText(modPow(A!, 12345n, p!))
    // `toNumber` has to read small letters too.
    return { d: `${toText(modPow(g!, 12345n, p!)).toLowerCase()}|${guid}` }
  }
  return { keys, answer }
}

function signedIn(servers: Parameters<typeof testApp>[0] & object, user: object) {
  const made = testApp(servers)
  made.app.root.globals = {
    currentUser: { UserName: '1001', username: '1001', FullName: 'Phạm Văn An', Token: '1001.abc', ...user },
  }
  return made
}

test('the request carries prime, generator and public number in base 36', () => {
  // 64 bits need at most 13 digits in base 36, and the public number is below the prime.
  expect(new DiffieHellman().GenerateRequest()).toMatch(/^[0-9A-Z]{1,13}\|5\|[0-9A-Z]{1,13}$/)
})

test('the time stamp has 13 characters at every hour', () => {
  expect(CreateIV(new Date(2024, 0, 2, 9, 5))).toBe('20240102.0905')
})

describe('the auth string', () => {
  test('is made under the key of the session, without a request', async () => {
    const { app, requests } = signedIn({}, { k2: 'KEY', guid2: 'guid' })
    const fields = await app.use(AuthString).fields()
    expect(fields!.strGUID).toBe('guid')
    expect(await decrypt(fields!.strAuthenData, 'KEY')).toMatch(/^1001\.abc\|\d{8}\.\d{4}$/)
    expect(requests).toEqual([])
  })

  // Half a pair is no key: `fields` renews when either member is missing.
  test.each([{}, { k2: 'OLD' }, { guid2: 'old' }])(
    'agrees on a key once for all who wait, and keeps it: %o',
    async (held) => {
      const { keys, answer } = servers()
      const { app, requests, device } = signedIn({ servers: answer }, held)
      // Both calls start before a key is there, so the second has to join the running exchange.
      const both = await Promise.all([app.use(AuthString).fields(), app.use(AuthString).fields()])
      expect(requests).toHaveLength(1)
      for (const fields of both) {
        expect(fields!.strGUID).toBe('guid-1')
        expect(await decrypt(fields!.strAuthenData, keys['guid-1']!)).toMatch(/^1001\.abc\|/)
      }
      expect(JSON.parse(device.protectedStorage.content.current_user!).currentUser).toMatchObject({
        k2: keys['guid-1'],
        guid2: 'guid-1',
      })
    },
  )

  test('without a key nothing is sent: the caller gets the answer of a failed request', async () => {
    const { app, requests } = signedIn({ servers: servers({ refuse: true }).answer }, {})
    // The refusal becomes null in `HandShakeMobileService`, `renew` gives false, and `fields`
    // rejects before Read is sent.
    expect(await app.use(Notices).Read({})).toBe(failed)
    expect(requests.map(({ url }) => url)).toEqual([app.config.Url_HandShakeMobile_KeyExchange])
  })

  test('nobody signed in: nothing is sent, and the request has failed', async () => {
    const { app, requests } = testApp()
    expect(await app.use(Notices).Read({})).toBe(failed)
    expect(requests).toEqual([])
  })
})
