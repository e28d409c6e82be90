/*
 * Holds the sample promotion campaigns in memory and turns one into the row that the app lists.
 * Periods are kept as day offsets and become dates when a row is made, so the campaigns never
 * expire. The materials are shared objects: setting `Image` on one changes what later rows and
 * lookups show.
 */
import type { PosmCampaign, PosmItem } from '@/module/posm/shared/POSMService'
import { inDays } from '../shared/storeTask'

export interface Campaign {
  id: number
  name: string
  /** Days from today. */
  period: [begin: number, end: number]
  inStore: PosmItem[]
  outside: PosmItem[]
}

const material = (PosmId: number, PosmName: string, DefaultImage = '', Image = '') => ({
  PosmId,
  PosmName,
  DefaultImage,
  Image,
})

/** The promotion campaigns, the same for every store. */
export class Campaigns {
  readonly all: Campaign[] = [
    {
      id: 221,
      name: 'Tết sum vầy',
      period: [0, 30],
      inStore: [material(1, 'Áp phích quầy thu ngân', 'mau-ap-phich.jpg'), material(2, 'Kệ trưng bày')],
      outside: [material(3, 'Băng rôn mặt tiền', 'mau-bang-ron.jpg')],
    },
    {
      id: 222,
      name: 'Mùa tựu trường',
      period: [-20, 10],
      inStore: [material(4, 'Bảng giá laptop', 'mau-bang-gia.jpg', 'da-chup.jpg')],
      outside: [],
    },
    { id: 223, name: 'Cuối tuần giá sốc', period: [-2, 0], inStore: [], outside: [material(5, 'Cờ phướn')] },
  ]

  byId(id: string): Campaign | undefined {
    return this.all.find((campaign) => campaign.id === Number(id))
  }
}

/**
 * Counts the in-store materials only: campaign 222 has one with a photo, so it gives 1 of 1, while
 * 223 gives 0 of 0.
 */
export function campaignRow({ id, name, period, inStore }: Campaign): PosmCampaign {
  return {
    CampaignID: id,
    CampaignName: name,
    BeginDate: inDays(period[0]),
    EndDate: inDays(period[1]),
    NumPosmStore: inStore.length,
    NumPosmStore_Uploaded: inStore.filter(({ Image }) => Image).length,
  }
}
