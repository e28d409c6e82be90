const longNames = `
  PRODUCTID QUANTITY TOLOCATIONID TOLOCATIONSYMBOL TOLOCATIONNAME MINSTOCKQUANTITY TOSTOREID PARENTLOCATIONID
  PARENTLOCATIONNAME INSTOCKQUANTITY LACKQUANTITY ORDERQUANTITY IMAGELOCATION PRODUCTNAME SUBGROUPID FROMLOCATIONID
  FROMLOCATIONSYMBOL FROMSTOREID EXPIREDDATE FROMLOCATIONINSTOCKQUANTITY ITEMID QUANTITYUNIT ISPICKED ISCANCEL
  REALQUANTITY EXCHANGEDQUANTITY EXCHANGEDQUANTITYUNIT EXCHANGEDQUANTITYUNITRATE BASICQUANTITY LSTEXCHANGEQUANTITY
  WarningLevel QUANTITYINDEX CharSymbol NumberSymbol MidSymbol LastNumberSymbol CharSymbolFrom NumberSymbolFrom
  MidSymbolFrom LastNumberSymbolFrom PICKEDQUANTITY LSTEXCHANGEQUANTITYTOLOCATION EXCHANGEQUANTITYUNITID
  EXCHANGEQUANTITY INPUTEDQUANTITY lstinfoProductLocation UserName FullName listProductGroupInPallet`
const letters = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVW'

/** Each member's name with the letter that stands for it in a QR code. Other phones read them: the order is fixed. */
const objConvert = longNames
  .trim()
  .split(/\s+/)
  .map((long, index) => ({ long: `"${long}":`, short: `"${letters[index]}":` }))

/** A compact JSON text with one letter for each name that has one, so that a suggestion fits into a QR code. */
export function ShortPropertyNameObject(json: string): string {
  return objConvert.reduce((text, { long, short }) => text.replaceAll(long, short), json)
}

export function LongPropertyNameObject(json: string): string {
  return objConvert.reduce((text, { long, short }) => text.replaceAll(short, long), json)
}
