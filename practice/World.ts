/** What the practice servers know and remember: one object for a run, lost when it ends. */
export class World {
  /** People who can sign in, by user name. */
  users = new Map<string, Person>([
    ['1001', { UserName: '1001', FullName: 'Phạm Văn An', password: '1', StoreID: 1488 }],
    ['1002', { UserName: '1002', FullName: 'Đỗ Thị Bích Ngọc', password: '1', StoreID: 1488 }],
    ['2001', { UserName: '2001', FullName: 'Lê Minh Khoa', password: '1', StoreID: 501 }],
  ])

  stores = new Map<number, string>([
    [1488, 'Kho Bình Dương'],
    [1522, 'Kho Sóng Thần'],
    [501, 'Siêu thị Nguyễn Trãi'],
  ])
}

export interface Person {
  UserName: string
  FullName: string
  password: string
  /** Store that the person works in. */
  StoreID: number
}
