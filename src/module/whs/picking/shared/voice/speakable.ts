import type { PickStop } from '../run/stops'

/** How a part of the catalogue's names is spoken. */
export interface Alias {
  /** A regular expression, in any letter case. */
  Text: string
  TextVoice: string
}

export type SpokenForm = [found: RegExp, spoken: string]

/** A row that is no regular expression is left out: it must not cost every prompt. */
export function spokenForms(aliases: Alias[]): SpokenForm[] {
  return aliases.flatMap(({ Text, TextVoice }): SpokenForm[] => {
    try {
      return [[new RegExp(Text.toLowerCase(), 'g'), TextVoice.toLowerCase()]]
    } catch (reason) {
      console.warn(`The alias "${Text}" is left out:`, reason)
      return []
    }
  })
}

/** A shelf's code or a product's name as the voice reads it well. Of a long code the store in front is left out. */
export function speakable(text: string, aliases: SpokenForm[]): string {
  const parts = text.split('-')
  const words = parts.length > 3 ? parts.slice(1).join(' ') + ' ' : parts.join(' ')
  const spelled = words
    .toLowerCase()
    .replace(/[_*]/g, ' ')
    .replace(/gr/g, ' gram')
    .replace(/(\d)g/g, '$1 gram')
    .replace(/(\d)l/g, '$1 lít')
  // Through a function, since "$" is a letter like any other here.
  return aliases.reduce((spoken, [found, form]) => spoken.replace(found, () => form), spelled)
}

export type Taken = Pick<PickStop, 'ProductName' | 'QuantityUnit' | 'Quantity' | 'ConvertQuantityUnit' | 'isRest'>

const take = '. Lấy'
/** For what a short pick has left. */
const takeMore = '. Lấy thêm '

/** What to take, and how much of it: in packs where there are any. */
export function productText(
  { ProductName, QuantityUnit, Quantity, ConvertQuantityUnit, isRest }: Taken,
  aliases: SpokenForm[],
): string {
  const { ExchangeQuantity, ExchangeQuantityUnitName, TotalBasicQuantity } = ConvertQuantityUnit
  const packs =
    `${ExchangeQuantity} ${ExchangeQuantityUnitName}` +
    (TotalBasicQuantity > 0 ? ` ${TotalBasicQuantity} ${QuantityUnit}` : '')
  const quantity = ExchangeQuantity > 0 ? packs : `${Quantity} ${QuantityUnit}`
  return speakable(ProductName, aliases) + (isRest ? takeMore : take) + quantity
}

/** A `productText` that asks for more, as it would ask for the same at first. */
export function askedAtFirst(text: string): string {
  return text.replace(takeMore, take)
}
