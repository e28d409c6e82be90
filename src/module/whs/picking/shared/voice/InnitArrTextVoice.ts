/*
 * Builds the ordered list of replacements that turns catalogue names into words a voice can speak.
 * It joins rows from a JSON file with the fixed abbreviations below, both in the shape of `Alias`.
 * Every abbreviation and its spoken form end in a space, so the word that follows stays separate
 * after the replacement.
 */
import productAliases from './productAliases.json'
import type { Alias } from './speakable'

/** What the catalogue's names abbreviate. Each row works on what those before it have left, so their order counts. */
const abbreviations: [Text: string, TextVoice: string][] = [
  ['BG ', 'BỘT GIẶT '],
  ['GVHC ', 'GIA VỊ HOÀN CHỈNH '],
  ['VS ', 'VỆ SINH '],
  ['GVS ', 'GIẤY VỆ SINH '],
  ['KTĐN ', 'KEM TẨY ĐA NĂNG '],
  ['NG & XV ', 'NƯỚC GIẶT & XẢ VẢI '],
  ['NG  ', 'NƯỚC GIẶT '],
  ['NLK ', 'NƯỚC LAU KÍNH '],
  ['NLS ', 'NƯỚC LAU SÀN '],
  ['NRC ', 'NƯỚC RỬA CHÉN '],
  ['NT ', 'NƯỚC TẨY '],
  ['NTBC ', 'NƯỚC TẨY BỒN CẦU '],
  ['NX ', 'NƯỚC XẢ '],
  ['XV ', 'XẢ VẢI '],
  ['BC ', 'BÀN CHẢI '],
  ['BC&KDR ', 'BÀN CHẢI & KEM ĐÁNH RĂNG '],
  ['BCDR ', 'BÀN CHẢI ĐÁNH RĂNG '],
  ['KDR ', 'KEM ĐÁNH RĂNG '],
  ['BVS ', 'BĂNG VỆ SINH '],
  ['DCR ', 'DAO CẠO RÂU '],
  ['DD ', 'DUNG DỊCH '],
  ['DDVS ', 'DUNG DỊCH VỆ SINH '],
  ['DDVSPN ', 'DUNG DỊCH VỆ SINH PHỤ NỮ '],
  ['DG ', 'DẦU GỘI '],
  ['DX ', 'DẦU XÃ '],
  ['KRM ', 'KEM RỬA MẶT '],
  ['KX ', 'KEM XẢ '],
  ['LKM ', 'LĂN KHỬ MÙI '],
  ['LNM ', 'LĂN NGĂN MÙI '],
  ['NRT ', 'NƯỚC RỬA TAY '],
  ['NSM ', 'NƯỚC SÚC MIỆNG '],
  ['RT ', 'RỬA TAY '],
  ['SDT ', 'SỮA DƯỠNG THỂ '],
  ['SDTD ', 'SỮA DƯỠNG THỂ DA '],
  ['SRM ', 'SỮA RỬA MẶT '],
  ['SRT ', 'SỮA RỬA TAY '],
  ['ST ', 'SỮA TẮM '],
  ['XBC ', 'XÀ BÔNG CỤC '],
  ['XKM ', 'XỊT KHỬ MÙI '],
  ['SBPS ', 'SỮA BỘT PHA SẴN '],
  ['SCU ', 'SỮA CHUA '],
  ['SĐ ', 'SỮA ĐẶC '],
  ['SĐN ', 'SỮA ĐẬU NÀNH '],
  ['STT ', 'SỮA TIỆT TRÙNG '],
  ['ST ', 'SỮA TƯƠI '],
  ['STT CGHL ', 'SỮA TIỆT TRÙNG CÔ GÁI HÀ LAN '],
  ['STTT ', 'SỮA TƯƠI TIỆT TRÙNG '],
  ['TT ', 'TIỆT TRÙNG '],
  ['TUDD ', 'THỨC UỐNG DINH DƯỠNG '],
  ['AD ', 'ĂN DẶM '],
]

/** How the catalogue is spoken: the operator's rows for whole product names, then the abbreviations. */
export function InnitArrTextVoice(): Alias[] {
  // Rows for whole names have to come first, since an expanded abbreviation would change the name
  // they look for. Each call makes new row objects, so a caller that alters one changes neither
  // the imported JSON nor the table above.
  return [
    ...(productAliases as Alias[]).map((row) => ({ ...row })),
    ...abbreviations.map(([Text, TextVoice]) => ({ Text, TextVoice })),
  ]
}
