/*
 * Plays the server for scoring a store, from finding the phone's store to filing the review. The
 * app can look up its public address, turn that into a store, ask whether the user may review, and
 * then fetch the criteria and send the marks. The filing checks everything again, so it does not
 * depend on the earlier calls. Filed reviews and the simulated address live in Reviews, which the
 * guide shows and changes.
 */
import type { Hono } from 'hono'
import { day } from '@/lib/dates'
import { sum } from '@/lib/exact'
import type { StoreReviewService as Service, StoreReviewCriterion } from '@/module/storereview/StoreReviewService'
import type { Guide } from '../../guide/Guide'
import { action, choice } from '../../guide/switches'
import type { PracticeArea } from '../../PracticeArea'
import type { World } from '../../World'
import { areaManager, storeManager, storeName } from '../shared/managers'
import { failOnce, openAs, operationsAt, shopMenu } from '../shared/storeTask'
import { photoLink, Uploads } from '../shared/Uploads'
import { criteria, groups, reviewers, Reviews, shopAt } from './Reviews'

const title = 'Chấm điểm siêu thị'
const photoFolder = 'cham-diem'

export const storeReview: PracticeArea = {
  // Points the app's address lookup at the route declared below; the two paths must stay equal.
  settings: (origin) => ({ publicAddressLookup: origin + '/publicaddress' }),
  routes: reviewRoutes,
  erpMenu: shopMenu(224, title, 'storereview'),
  guides: (world) => [guide(world)],
}

function reviewRoutes(routes: Hono, world: World): void {
  const reviews = world.use(Reviews)
  const answers = operationsAt(routes, world, '/Pelqa/Pelqa.asmx')

  routes.get('/publicaddress', (c) => {
    // Only the JSONP form is served; any other format gets the same 503 as a lookup that is
    // switched to fail.
    if (!reviews.address || c.req.query('format') !== 'jsonp') return c.text('Service unavailable', 503)
    const script = reviews.answersWithScript ? 'window.hasRun = true; ' : ''
    // The reply is a script that calls the function named in the query with an object holding
    // `ip`. With `answersWithScript` on, a statement precedes the call, and `window.hasRun` shows
    // whether the reply was executed.
    const call = `${c.req.query('callback')}(${JSON.stringify({ ip: reviews.address })});`
    return c.body(script + call, 200, { 'Content-Type': 'text/javascript' })
  })
  answers<Service['getStoreOfUser']>('StoreReviewGetStoreByUserLogin', 'text', ({ strUserName = '' }) =>
    (reviewers[strUserName]?.stores ?? []).map((StoreID) => ({ StoreID, StoreName: storeName(world, StoreID) })),
  )
  // An address that belongs to no shop gives an empty list, not an error.
  answers<Service['getStoreByIP']>('StoreReviewFindStoreByIP', 'text', ({ strIP }) => {
    const StoreID = shopAt[strIP]
    return StoreID ? [{ StoreID, STORENAME: storeName(world, StoreID) }] : []
  })
  answers<Service['checkUserIsValid']>('StoreReviewCheckUserStatus', 'text', ({ strUserLogin: user }) => [
    { IsAllow: reviews.mayReview(user) ? 'True' : 'False', PositionId: String(reviewers[user]?.position) },
  ])
  answers<Service['getStoreReviewCriteriaGroup']>('GetStoreReview4CCriteriaGroup', 'text', () => groups)
  answers<Service['getStoreReview4CCriteriaByGroupId']>('GetStoreReview4CCriteriaByGroupId', 'text', ({ strGroupId }) =>
    criteria.filter(({ GroupID }) => GroupID === Number(strGroupId)),
  )
  answers<Service['AddStoreReview4C']>('AddStoreReview4C', 'text', (review) => {
    const { strUserLogin: user = '', intStoreId: store, intTotalPoint: total } = review
    const sent: StoreReviewCriterion[] = JSON.parse(review.objStoreReviewData)
    // Goes through the server's criteria, not the sent ones, so points come from here, a criterion
    // sent twice counts once and an unknown id counts nothing.
    const passed = criteria.filter(({ CriteriaID }) => sent.some((one) => one.CriteriaID === CriteriaID && one.isPass))
    // The sent total must equal the recomputed one: with criteria 1 and 3 passed, that is 10 + 35
    // = 45.
    const isSound = total === sum(passed, (one) => one.CriteriaPoint) && review.strIp in shopAt
    // Comes before the photos are kept, so a refused review stores nothing. Someone who is not a
    // reviewer fails at mayReview.
    if (!isSound || !reviews.mayReview(user) || review.intPositionID !== reviewers[user]?.position) return 0
    // A criterion sent without a result keeps `isPass` undefined, which the guide shows as not
    // scored, apart from failed.
    const marks = sent.map(({ CriteriaID, isPass, ImageName }) => ({
      criterion: CriteriaID,
      isPass,
      photo: ImageName ? world.use(Uploads).keep(photoFolder, ImageName) : '',
    }))
    // The day stored here is what mayReview compares, so the same user is refused until the date
    // changes.
    reviews.filed.push({ user, store, total, day: day(new Date()), marks })
    return 1
  })
}

function guide(world: World): Guide {
  const reviews = world.use(Reviews)
  // Maps each address that the phone can seem to have to its label. The shops come from `shopAt`,
  // so a shop added there appears in the choice as well.
  const places: Record<string, string> = {
    ...Object.fromEntries(Object.entries(shopAt).map(([address, id]) => [address, storeName(world, id)])),
    '198.51.100.7': 'Ngoài siêu thị',
    '': 'Không tra được',
  }
  // The last switch empties `filed` in place, which also lets today's reviewers score again, since
  // mayReview searches that same array.
  return {
    id: 'storereview',
    family: 'Siêu thị',
    title,
    steps: [
      openAs(storeManager, title) + ` Quản lý vùng \`${areaManager}\` còn chọn được siêu thị khác.`,
      'Chọn "Đạt" hoặc "Không đạt" cho từng tiêu chí; chạm vào ô hình để chụp.',
      'Nhấn "Lưu lại". Mỗi người chấm được một lần mỗi ngày.',
    ],
    tables: [
      {
        title: 'Phiếu chấm',
        columns: ['Người chấm', 'Siêu thị', 'Tổng điểm'],
        rows: reviews.filed.map(({ user, store, total }) => [user, storeName(world, store), total]),
      },
      {
        title: 'Từng tiêu chí',
        columns: ['Người chấm', 'Tiêu chí', 'Kết quả', 'Hình'],
        rows: reviews.filed.flatMap(({ user, marks }) =>
          marks.map(({ criterion, isPass, photo }) => [
            user,
            criteria.find(({ CriteriaID }) => CriteriaID === criterion)?.CriteriaName ?? criterion,
            isPass === undefined ? 'Chưa chấm' : isPass ? 'Đạt' : 'Không đạt',
            photoLink(photoFolder, photo),
          ]),
        ),
      },
    ],
    switches: [
      choice('Điện thoại đang ở', places, reviews.address, (address) => (reviews.address = address)),
      failOnce(world, 'Lần lưu tới bị lỗi', 'AddStoreReview4C'),
      action('Chấm lại hôm nay', 'Xóa các phiếu chấm', () => (reviews.filed.length = 0)),
    ],
  }
}
