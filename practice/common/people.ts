/*
 * Supplies the accounts and stores that a practice world starts with. A person's StoreID is a key
 * of the store map, and each map key of a person repeats the UserName. Every call builds new maps
 * and objects, so changes to one set don't reach another.
 */
import type { Permission, StoreInfo } from '@/app/SessionRecord'

export interface Person {
  UserName: string
  FullName: string
  password: string
  /** Store that the person works in. */
  StoreID: number
  /**
   * Without it the session gets an empty list of permissions. FunctionIDs begins and ends with a
   * comma, so each name in it stands between two commas.
   */
  rights?: Permission[]
}

export interface Store {
  name: string
  /** A distribution centre, where the warehouse tools work. */
  isWarehouse?: true
  /** What a sign-in says of it otherwise than of the others: its brand, its company. */
  info?: Partial<StoreInfo>
}

export function samplePeople(): Map<string, Person> {
  return new Map<string, Person>([
    ['1001', { UserName: '1001', FullName: 'Phạm Văn An', password: '1', StoreID: 1488 }],
    [
      '1002',
      {
        UserName: '1002',
        FullName: 'Đỗ Thị Bích Ngọc',
        password: '1',
        StoreID: 1488,
        rights: [{ ProjectID: 1, FunctionIDs: ',MA_Imposible,MA_Delivery_Manager,' }],
      },
    ],
    ['2001', { UserName: '2001', FullName: 'Lê Minh Khoa', password: '1', StoreID: 501 }],
  ])
}

/**
 * 1488 must match the warehouse's own storeId, and the sample orders are for 501 and 502. None has
 * `info`, so their sessions get the usual brand and company.
 */
export function sampleStores(): Map<number, Store> {
  return new Map<number, Store>([
    [1488, { name: 'Kho Bình Dương', isWarehouse: true }],
    [1522, { name: 'Kho Sóng Thần', isWarehouse: true }],
    [3240, { name: 'Kho Long An', isWarehouse: true }],
    [3241, { name: 'Kho Đồng Nai', isWarehouse: true }],
    [3242, { name: 'Kho Củ Chi', isWarehouse: true }],
    [3838, { name: 'Kho Vĩnh Lộc', isWarehouse: true }],
    [4173, { name: 'Kho Cần Thơ', isWarehouse: true }],
    [4100, { name: 'Kho Đà Nẵng', isWarehouse: true }],
    [4089, { name: 'Kho Bắc Ninh', isWarehouse: true }],
    [4174, { name: 'Kho Hải Phòng', isWarehouse: true }],
    [501, { name: 'Siêu thị Nguyễn Trãi' }],
    [502, { name: 'Siêu thị Lê Văn Sỹ' }],
  ])
}
