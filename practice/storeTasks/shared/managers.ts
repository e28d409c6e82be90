import type { PracticeArea } from '../../PracticeArea'
import type { World } from '../../World'

/** The shop in which the store tasks play, and one beside it. */
export const shop = 501
export const otherShop = 502

export const storeManager = '2201'
export const areaManager = '2202'
export const reviewRight = 'MA_UploadedImage_Review'

/** The people who review returned devices and score stores. */
export const managers: PracticeArea = {
  prepare({ users }) {
    const rights = [{ ProjectID: 1, FunctionIDs: `,${reviewRight},` }]
    users.set(storeManager, { UserName: storeManager, FullName: 'Trần Thu Hà', password: '1', StoreID: shop, rights })
    users.set(areaManager, { UserName: areaManager, FullName: 'Võ Quốc Bảo', password: '1', StoreID: shop })
  },
}

export function storeName({ stores }: World, id: number): string {
  return stores.get(id)?.name ?? ''
}
