import { modPow, primeSync } from 'bigint-crypto-utils'

/** Size of the prime and of the private exponent, as the services expect them. */
const bits = 64
const base = 36
const g = 5n

/** Our side of one key exchange. Each exchange has numbers of its own. */
export class DiffieHellman {
  readonly #prime = primeSync(bits)
  readonly #mine = primeSync(bits)

  /** Prime, generator and public number for the service. */
  GenerateRequest(): string {
    return [this.#prime, g, modPow(g, this.#mine, this.#prime)].map(toText).join('|')
  }

  /** The agreed key, from the service's public number: a passphrase for the cipher. */
  HandleResponse(number: string): string {
    return toText(modPow(toNumber(number), this.#mine, this.#prime))
  }
}

/** Numbers travel in base 36 with capital letters. */
export function toText(number: bigint): string {
  return number.toString(base).toUpperCase()
}

export function toNumber(text: string): bigint {
  if (!/^[0-9a-z]+$/i.test(text)) throw new Error('the service sent no number')
  return [...text].reduce((sum, digit) => sum * BigInt(base) + BigInt(parseInt(digit, base)), 0n)
}
