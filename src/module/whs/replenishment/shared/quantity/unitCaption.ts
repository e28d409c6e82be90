/** Names the box of a packing unit: "Thùng = 12 Gói", and only "Gói" for the base unit. */
export function unitCaption(name: string, baseUnits: number, baseName: string): string {
  return baseUnits > 1 ? `${name} = ${baseUnits} ${baseName}` : name
}
