/*
 * Works out a guide's new rating from the old one and leaves the old object as it was.
 */
import { inFramedList } from '@/lib/framedList'
import type { DeliveryTutorial } from '@/module/offlineapp/delivery/DeliverySaleOrder'

type Rating = Pick<DeliveryTutorial, 'rateCount' | 'listUserRate'>

/** A guide's rating after this user gave a thumbs-up, or took it back. */
export function toggledRating({ rateCount, listUserRate }: Rating, user: string): Rating {
  if (!inFramedList(listUserRate, user))
    return { rateCount: (rateCount ?? 0) + 1, listUserRate: `${listUserRate || ','}${user},` }
  // Splitting `,lan,an,` also yields an empty name at each end, dropped here together with the
  // user.
  const others = listUserRate!.split(',').filter((name) => name && name !== user)
  // A missing count stays at 0 instead of going negative.
  return {
    rateCount: Math.max(0, (rateCount ?? 0) - 1),
    listUserRate: others.length > 0 ? `,${others.join(',')},` : '',
  }
}
