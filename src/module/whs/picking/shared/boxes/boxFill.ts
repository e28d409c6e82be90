import { exact } from '@/lib/exact'

/** Of goods, in the units of the product catalogue. */
export interface Load {
  weight: number
  volume: number
}

/** What a green box can take, and what is in it. */
export interface BoxFill extends Load {
  weightused: number
  volumeused: number
  /** The larger of the two shares. */
  percentused: number
}

export function filledWith<Box extends BoxFill>(box: Box, { weight, volume }: Load): Box {
  const weightused = exact(box.weightused + weight)
  const volumeused = exact(box.volumeused + volume)
  const percentused = exact(Math.max(weightused / box.weight, volumeused / box.volume) * 100)
  return { ...box, weightused, volumeused, percentused }
}
