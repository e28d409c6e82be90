/** What is picked under a picking code, and how it is divided among its orders afterwards. */
export interface CodeKind {
  /** 1: loose items, 0: full cartons. */
  IsOdd: number
  /** 0: on the light shelves, 1: by printed papers. */
  intPickingType: number
}

export function isLoose({ IsOdd }: CodeKind): boolean {
  return IsOdd === 1
}

/** Only here can an order get more than it asked for. */
export function isLooseByLight(kind: CodeKind): boolean {
  return isLoose(kind) && kind.intPickingType === 0
}

export function isCartonsByLight({ IsOdd, intPickingType }: CodeKind): boolean {
  return IsOdd === 0 && intPickingType === 0
}

export function isCartonsByPaper(kind: CodeKind): boolean {
  return !isLoose(kind) && kind.intPickingType !== 0
}
