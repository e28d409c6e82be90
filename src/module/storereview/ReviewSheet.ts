import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { takeBase64Photo } from '@/services/phone/takeStorePhoto'
import { StoreReviewService, type StoreReviewCriteriaGroup, type StoreReviewCriterion } from './StoreReviewService'

interface Group extends StoreReviewCriteriaGroup {
  /** Absent while they are on their way. */
  criteria?: StoreReviewCriterion[]
}

const onlyShown = ['CriteriaName', 'CriteriaTitle', 'CriteriaPoint', 'GroupID']

/** The criteria of one review, with their marks and photos. The next review gets a new sheet. */
export class ReviewSheet extends Part {
  criteriaGroup: Group[] = []
  /** Those of all groups, in the order in which they came. */
  readonly Criterias: StoreReviewCriterion[] = []

  /** No group is still on its way. */
  get isComplete(): boolean {
    return this.criteriaGroup.every(({ criteria }) => criteria)
  }

  get totalScore(): number {
    return sum(this.Criterias, ({ isPass, CriteriaPoint }) => (isPass ? Number(CriteriaPoint) : 0))
  }

  /** As the server takes it. A criterion that nobody touched has no mark. */
  get reviewText(): string {
    const sent = (criterion: object) => Object.entries(criterion).filter(([field]) => !onlyShown.includes(field))
    return JSON.stringify(this.Criterias.map((criterion) => Object.fromEntries(sent(criterion))))
  }

  async load(): Promise<void> {
    const service = this.app.use(StoreReviewService)
    this.criteriaGroup = (await service.getStoreReviewCriteriaGroup({})) ?? []
    await Promise.all(
      this.criteriaGroup.map(async (group) => {
        group.criteria = (await service.getStoreReview4CCriteriaByGroupId({ strGroupId: String(group.GroupID) })) ?? []
        this.Criterias.push(...group.criteria)
      }),
    )
  }

  async takePhoto(criterion: StoreReviewCriterion): Promise<void> {
    const photo = await takeBase64Photo(this.app)
    if (photo) criterion.ImageName = photo
  }
}
