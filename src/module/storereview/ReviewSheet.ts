import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { joined } from '@/lib/joined'
import { takeBase64Photo } from '@/services/phone/takeStorePhoto'
import { failed } from '@/services/servers/failed'
import { StoreReviewService, type StoreReviewCriteriaGroup, type StoreReviewCriterion } from './StoreReviewService'

interface Group extends StoreReviewCriteriaGroup {
  /** Absent until they have come. */
  criteria?: StoreReviewCriterion[]
}

const onlyShown = ['CriteriaName', 'CriteriaTitle', 'CriteriaPoint', 'GroupID']

/** The criteria of one review, with their marks and photos. The next review gets a new sheet. */
export class ReviewSheet extends Part {
  criteriaGroup: Group[] = []
  /** Those of all groups, in the order in which they came. */
  readonly Criterias: StoreReviewCriterion[] = []

  /** A part of it did not come. */
  hasFailed = false

  /** A review names the criteria of every group. */
  get isComplete(): boolean {
    return this.criteriaGroup.length > 0 && this.criteriaGroup.every(({ criteria }) => criteria)
  }

  /** How many criteria nobody has marked. They count like "Không đạt". */
  get unmarked(): number {
    return this.Criterias.filter(({ isPass }) => isPass === undefined).length
  }

  get totalScore(): number {
    return sum(this.Criterias, ({ isPass, CriteriaPoint }) => (isPass ? Number(CriteriaPoint) : 0))
  }

  /** As the server takes it. A criterion that nobody touched has no mark. */
  get reviewText(): string {
    const sent = (criterion: object) => Object.entries(criterion).filter(([field]) => !onlyShown.includes(field))
    return JSON.stringify(this.Criterias.map((criterion) => Object.fromEntries(sent(criterion))))
  }

  /** Also once more after a part failed: what has come stays, with its marks. */
  readonly load = joined(async () => {
    const service = this.app.use(StoreReviewService)
    this.hasFailed = false
    if (this.criteriaGroup.length === 0) {
      const groups = await service.getStoreReviewCriteriaGroup({})
      if (groups === failed) return void (this.hasFailed = true)
      this.criteriaGroup = groups
    }
    const missing = this.criteriaGroup.filter(({ criteria }) => !criteria)
    await Promise.all(
      missing.map(async (group) => {
        const criteria = await service.getStoreReview4CCriteriaByGroupId({ strGroupId: String(group.GroupID) })
        if (criteria === failed) return void (this.hasFailed = true)
        group.criteria = criteria
        this.Criterias.push(...group.criteria)
      }),
    )
  })

  /** The page stays covered until the photo is read: nothing is saved or opened anew without it. */
  takePhoto(criterion: StoreReviewCriterion): Promise<void> {
    return this.app.busy(async () => {
      const photo = await takeBase64Photo(this.app)
      if (photo) criterion.ImageName = photo
    })
  }
}
