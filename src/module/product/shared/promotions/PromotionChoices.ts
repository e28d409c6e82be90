import { sameCode } from '../ProductERP'
import {
  groupKey,
  groupTypes,
  isDeal,
  isGift,
  type GiftRow,
  type PromotionERP,
  type PromotionExclude,
} from './PromotionERP'
import { giftChoice, namedRows, promotionList, type Choice, type Group, type Promotion } from './promotionLists'

/** What is chosen, in the order in which it is shown. */
export interface PromotionSelection {
  lstPromotionGift: GiftRow[]
  lstPromotionDiscount: PromotionERP[]
}

/** The promotions of a product or of an order, and the rules by which the seller chooses among them. */
export class PromotionChoices {
  free: Promotion[] = []
  deals: Promotion[] = []
  lstPromotionExclude: PromotionExclude[] = []
  /** Ids of the promotions that a choice excludes. They stay usable. */
  readonly setAside = new Set<number>()
  /** Gifts that have run out are shown too. */
  ishowgift = false
  /** Something was chosen when the promotions came anew, or when their page was last left. */
  hasLostChoice = false
  /** One for each free gift; open while its group still needs a choice. */
  private required: { gift: GiftRow; isOpen: boolean }[] = []

  get isEmpty(): boolean {
    return this.free.length + this.deals.length === 0
  }

  /** There is something to choose, and nothing is chosen. */
  get isUntouched(): boolean {
    return this.choices().length > 0 && this.chosen().length === 0
  }

  /** Something is chosen, or was before the promotions came anew. */
  get hasChoice(): boolean {
    return this.hasLostChoice || this.chosen().some(({ kind }) => kind !== 'REMOVEGIFT')
  }

  /** Starts afresh with the rows of a reply. The exclusions come in a reply of their own. */
  load(reply: PromotionERP[]): void {
    this.hasLostChoice = this.hasChoice
    const rows = namedRows(reply)
    const free = rows.filter((row) => !isDeal(row))
    this.free = promotionList(free)
    this.deals = promotionList(rows.filter(isDeal))
    this.required = free.filter(isGift).map((gift) => ({ gift, isOpen: true }))
    this.setAside.clear()
  }

  /** A tap on a choice of a group. */
  CheckPromotion(tapped: Choice, group: Group): void {
    if (tapped.kind === 'REMOVEGIFT') return this.RemovePromotionGift(group)
    const isOn = tapped.isRadio || !tapped.isOn
    turn(tapped, isOn, group)
    followInGroup(tapped, group)
    this.settleOthers(tapped.row, isOn)
  }

  /** Gives what takes back every tap from now on. */
  restorePoint(): () => void {
    const on = this.chosen()
    const aside = [...this.setAside]
    const open = this.required.filter(({ isOpen }) => isOpen)
    return () => {
      for (const choice of this.choices()) choice.isOn = on.includes(choice)
      this.setAside.clear()
      for (const id of aside) this.setAside.add(id)
      for (const entry of this.required) entry.isOpen = open.includes(entry)
    }
  }

  /** "Bỏ chọn". What the deal has set aside stays so. */
  RemovePromotionGift({ choices }: Group): void {
    for (const choice of choices) choice.isOn = choice.kind === 'REMOVEGIFT'
  }

  hasDeal(row: PromotionERP): boolean {
    return Boolean(this.dealsGroup(row)?.rows.some(({ PRODUCTID }) => sameCode(PRODUCTID, row.PRODUCTID)))
  }

  /** Puts a product that was searched for into its group of deals. */
  addDeal(row: PromotionERP, isSelected: boolean): void {
    const group = this.dealsGroup(row)
    if (!group || this.hasDeal(row)) return
    group.rows.push(row)
    group.choices.splice(-1, 0, giftChoice(row))
    if (!isSelected) return
    turn(group.choices.at(-2)!, true, group)
    this.settleOthers(row, true)
  }

  ShowGift(): void {
    this.ishowgift = !this.ishowgift
  }

  GetAllPromotionSelected(): PromotionSelection {
    const rowsOf = (kind: Choice['kind']) => this.chosen().flatMap((choice) => (choice.kind === kind ? choice.row : []))
    return {
      lstPromotionGift: rowsOf('PROMOTIONGIFT').filter(isGift),
      lstPromotionDiscount: rowsOf('PROMOTIONDISCOUNT'),
    }
  }

  /** The free gifts whose group still needs a choice. A promotion that has put in a sold-out deal needs none any more. */
  missingGifts(): GiftRow[] {
    const forced = this.chosen().flatMap(({ isDisabled, row }) => (isDisabled ? row.PROMOTIONID : []))
    this.required = this.required.filter(({ gift }) => !forced.includes(gift.PROMOTIONID))
    return this.required.flatMap(({ gift, isOpen }) => (isOpen ? gift : []))
  }

  /** What a choice means for the promotions that its own excludes, and for the gifts that are required. */
  private settleOthers(row: PromotionERP, isOn: boolean): void {
    const { PROMOTIONID } = row
    const pairs = this.lstPromotionExclude.filter((pair) => pair.PROMOTIONID === PROMOTIONID)
    const partners = pairs.map((pair) => pair.EXCLUDEPROMOTIONID)
    this.setAside.delete(PROMOTIONID)
    for (const partner of partners.filter((id) => id !== PROMOTIONID)) {
      if (isOn) this.setAside.add(partner)
      else this.setAside.delete(partner)
      for (const choice of this.choices()) if (choice.row.PROMOTIONID === partner) choice.isOn = false
    }
    for (const entry of this.required) {
      const isOwn = groupKey(entry.gift) === groupKey(row)
      const reopens = partners.length > 0 ? !isDeal(row) : isOwn
      if (isOn && (isOwn || partners.includes(entry.gift.PROMOTIONID))) entry.isOpen = false
      else if (!isOn && reopens) entry.isOpen = true
    }
  }

  private dealsGroup(row: PromotionERP): Group | undefined {
    return this.deals.flatMap(({ groups }) => groups).find(({ entry }) => groupKey(entry) === groupKey(row))
  }

  private choices(): Choice[] {
    return [...this.free, ...this.deals].flatMap(({ groups }) => groups).flatMap(({ choices }) => choices)
  }

  private chosen(): Choice[] {
    return this.choices().filter(({ isOn }) => isOn)
  }
}

/** The other choices of a group follow a tap as the group's type says. */
function followInGroup({ kind, row, isOn }: Choice, group: Group): void {
  const type = row.PROMOTIONLISTGROUPTYPE
  const gifts = group.choices.filter((choice) => choice.isRadio && choice.kind === 'PROMOTIONGIFT')
  const chosenGift = gifts.find((gift) => gift.isOn) ?? gifts.at(-1)
  for (const other of group.choices) {
    if (type === groupTypes.allTogether) turn(other, isOn && (!other.isRadio || other === chosenGift), group)
    else if (row.ISFIXED !== 1) return
    else if (other.kind === kind) turn(other, isOn && !other.isDisabled, group)
    else if (type !== groupTypes.discountAndOrGifts && (isOn || kind === 'PROMOTIONGIFT')) other.isOn = false
  }
}

/** Of the radios of a group only one is on. */
function turn(choice: Choice, isOn: boolean, { choices }: Group): void {
  if (isOn && choice.isRadio) for (const other of choices) if (other.isRadio) other.isOn = false
  choice.isOn = isOn
}
