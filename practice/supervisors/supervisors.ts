/*
 * Sets up two users, one of whom may confirm a step, and answers the app's questions about the
 * server's time and a user's rights. The identity codes are made from the same user names that
 * prepare stores in the world, so a name read from a code can be looked up through GetUserInfo.
 * The codes are encrypted while the module loads, and importing modules wait for that.
 */
import { encrypt } from '@/lib/cipher'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { identityCodePassphrase } from '../deployment/settings'
import type { CodeGroup } from '../guide/Guide'
import { operationsOf } from '../operations'
import type { PracticeArea } from '../PracticeArea'

const supervisor = { UserName: '1601', FullName: 'Trần Quốc Huy', password: '1', StoreID: 1488 }
const colleague = { UserName: '1602', FullName: 'Võ Thị Mai', password: '1', StoreID: 1488 }

/**
 * The text before encryption is the user name, a hyphen, then the expiry as day/month/year and
 * time.
 */
const codeOf = (userName: string) => encrypt(`${userName}-31/12/2099 23:59`, identityCodePassphrase)

/** What these two show to confirm a step. Only the first has the right to. */
export const identityCodes = {
  supervisor: await codeOf(supervisor.UserName),
  colleague: await codeOf(colleague.UserName),
}

export const identityCodeGroup: CodeGroup = {
  title: 'Mã danh tính',
  codes: [
    { code: identityCodes.supervisor, note: `${supervisor.FullName}: giám sát` },
    { code: identityCodes.colleague, note: `${colleague.FullName}: không có quyền xác nhận` },
  ],
}

export function mayConfirm(userName: string): boolean {
  return userName === supervisor.UserName
}

/** Who stands behind an identity code, and the clock by which it expires. */
export const supervisors: PracticeArea = {
  prepare(world) {
    // Stores copies, so a change to a user in one world doesn't reach these constants or another
    // world.
    for (const person of [supervisor, colleague]) world.users.set(person.UserName, { ...person })
  },
  routes(routes, world) {
    const answers = operationsOf<PickingProductFactory>(routes)
    answers('GetServerTime', () => {
      const now = new Date()
      // getMonth counts from 0, so January needs the 1 added. All fields come from one Date and
      // can't straddle a change of second.
      const day = { Year: now.getFullYear(), Month: now.getMonth() + 1, Day: now.getDate() }
      return { ...day, Hour: now.getHours(), Minute: now.getMinutes(), Second: now.getSeconds() }
    })
    answers('GetUserInfo', ({ strUsername }) => {
      const person = world.users.get(strUsername)
      const row = { Username: strUsername, PermisionConfirmFinish: Number(mayConfirm(strUsername)) }
      // An unknown user is not an error but an empty list. A known one gets a single row, with the
      // right to confirm as 1 or 0.
      return { IsError: false, lstSystem_User_StoreBO: person ? [{ ...row, Fullname: person.FullName }] : [] }
    })
  },
}
