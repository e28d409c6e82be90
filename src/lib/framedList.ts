/** Ids travel as one text framed by commas: ",101,202,". */
export function inFramedList(list: string | null | undefined, id: string | number | null | undefined): boolean {
  return Boolean(list) && list!.includes(`,${id},`)
}

/** The same, where exactly ",-1," stands for everyone. */
export function inFramedListOrAll(list: string | null | undefined, id: string | number | null | undefined): boolean {
  return list === ',-1,' || inFramedList(list, id)
}
