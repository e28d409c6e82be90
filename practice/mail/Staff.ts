/*
 * Builds the directory of people and departments and turns address codes into user names. Some
 * colleagues take their name and store from the world's users; the others are generated with
 * running numbers. Departments form a tree under `company`, and people point to the very objects
 * in that tree, which is how the members of a department are found. `person` looks in the
 * directory first and falls back on the world's users.
 */
import { foldVietnamese } from '@/lib/text'
import type { World } from '../World'

export interface Department {
  id: number
  name: string
  below?: Department[]
}

export interface Colleague {
  username: string
  Fullname: string
  PositionName: string
  department?: Department
  storeId?: number
}

/**
 * People refer to these objects, and `addressed` compares them by identity, so a copy with the
 * same id would have no members.
 */
const picking = { id: 11, name: 'Soạn hàng' }
const transport = { id: 12, name: 'Vận chuyển' }
const centre = { id: 10, name: 'Kho Bình Dương', below: [picking, transport] }
const shop = { id: 20, name: 'Siêu thị Nguyễn Trãi, Quận 5' }
const otherShop = { id: 21, name: 'Siêu thị Lê Văn Sỹ' }
export const company: Department = { id: 1, name: 'Toàn công ty', below: [centre, shop, otherShop] }

/**
 * With 7 family and 11 given names taken in step, a full name comes back only after 77 people; 33
 * are hired.
 */
const familyNames = ['Nguyễn Thị', 'Trần Văn', 'Huỳnh Thanh', 'Võ Ngọc', 'Đặng Quốc', 'Bùi Kim', 'Hoàng Gia']
const givenNames = ['Bảo', 'Châu', 'Dũng', 'Hà', 'Linh', 'Phúc', 'Quỳnh', 'Sơn', 'Thảo', 'Tuấn', 'Vy']

/** Who works where. Only those that the world knows as well can sign in. */
export class Staff {
  /** The 25 people of the directory. */
  readonly members: Colleague[]
  /** They get mail, but stand in no department. */
  readonly seasonal: Colleague[]
  /**
   * They are among the members too, as the same objects.
   */
  readonly approvers: Colleague[]
  readonly #world: World

  constructor(world: World) {
    this.#world = world
    // One counter runs through all calls of `hire`, so their order decides who gets which user
    // name: the first approver hired is 20101, the first picker hired 20102. A new call in between
    // shifts all later ones.
    let count = 0
    const hire = (length: number, PositionName: string, department?: Department, storeId?: number) =>
      Array.from({ length }, (): Colleague => {
        const Fullname = `${familyNames[count % familyNames.length]} ${givenNames[count % givenNames.length]}`
        // The name above is built before `count++`, so name and number come from the same count.
        return { username: String(20101 + count++), Fullname, PositionName, department, storeId }
      })
    const known = (username: string, PositionName: string, department: Department): Colleague => {
      // The world must already hold these users, since taking fields from a missing one throws.
      const { FullName, StoreID } = world.users.get(username)!
      return { username, Fullname: FullName, PositionName, department, storeId: StoreID }
    }
    this.approvers = [known('1002', 'Quản lý kho', centre), ...hire(1, 'Quản lý siêu thị', otherShop, 502)]
    this.members = [
      known('1001', 'Nhân viên soạn hàng', picking),
      known('2001', 'Nhân viên bán hàng', shop),
      ...this.approvers,
      ...hire(9, 'Nhân viên soạn hàng', picking, 1488),
      ...hire(5, 'Tài xế', transport, 1488),
      ...hire(3, 'Nhân viên bán hàng', shop, 501),
      ...hire(4, 'Nhân viên bán hàng', otherShop, 502),
    ]
    this.seasonal = hire(11, 'Nhân viên thời vụ')
  }

  /** Throws for a user name that nobody has. */
  person(username: string): Colleague {
    const listed = [...this.members, ...this.seasonal].find((person) => person.username === username)
    // Users of the world who aren't in the directory get a general position and no department, so
    // a department code never reaches them.
    return listed ?? { username, Fullname: this.#world.users.get(username)!.FullName, PositionName: 'Nhân viên' }
  }

  /** The user names behind "U1001,D20". Throws for a code that names no one. */
  addressed(codes: string): string[] {
    // Empty parts are dropped, so a trailing comma does no harm. Someone named twice appears
    // twice: `U1001,D11` gives 1001 both for himself and for his department.
    return codes
      .split(',')
      .filter(Boolean)
      .flatMap((code) => {
        if (code.startsWith('U')) return this.person(code.slice(1)).username
        // The whole tree is searched, so a department at any depth can be addressed.
        const department = branch(company).find(({ id }) => 'D' + id === code)
        if (!department) throw new Error('no department ' + code)
        // Only those directly in the department are reached, not those below it: `D10` gives 1002
        // alone, without the pickers of `D11`.
        return this.members.filter((person) => person.department === department).map(({ username }) => username)
      })
  }
}

/** Whether user name or name hold the keyword, whatever its accents. */
export function isNamed({ username, Fullname }: Colleague, keyword: string): boolean {
  // Both are joined into one text, so a keyword may also run from the user name into the name.
  return foldVietnamese(`${username} ${Fullname}`).includes(foldVietnamese(keyword))
}

/**
 * Zeros fill the user name up to eight digits: 1001 becomes 0900001001. A longer one isn't cut.
 */
export function mobileOf(username: string): string {
  return '09' + username.padStart(8, '0')
}

/**
 * The department itself comes first, then each one below it with its own branch; for `company` the
 * ids are 1, 10, 11, 12, 20, 21.
 */
function branch(department: Department): Department[] {
  return [department, ...(department.below ?? []).flatMap(branch)]
}
