/*
 * Gathers the writes of daily store work, from returned devices and sticker jobs to reviews,
 * notifications and campaign photos. Each open builds a screen, waits with passUntil until its
 * data has arrived, and fills in what the write needs. The returned tap sends the write, and work
 * takes a snapshot, often with the server's records beside the screen's own state, so that a
 * difference between the two can be seen. Some taps check first whether the screen still offers
 * the action and otherwise send nothing.
 */
import { networkText } from '@/app/failures'
import { NotificationController } from '@/module/notification/notify/NotificationController'
import { OldProductDetailController } from '@/module/oldproduct/detail/OldProductDetailController'
import { holdsPhoto } from '@/module/oldproduct/detail/photoSlots'
import { PhoneStickerController } from '@/module/phonesticker/sticking/PhoneStickerController'
import { POSMDetailController } from '@/module/posm/report/POSMDetailController'
import { StoreReviewController } from '@/module/storereview/StoreReviewController'
import { SellingStore } from '@/services/session/SellingStore'
import { Campaigns } from '@practice/storeTasks/campaigns/Campaigns'
import { OldProducts } from '@practice/storeTasks/oldProducts/OldProducts'
import { Reviews } from '@practice/storeTasks/reviews/Reviews'
import { StickerWork } from '@practice/storeTasks/stickers/StickerWork'
import { passUntil } from '../pass'
import type { workingApp } from '../workingApp'
import type { LostWrite } from './LostWrite'

type Phone = Awaited<ReturnType<typeof workingApp>>
const phone = { user: '2201' }
/**
 * Ids of two returned devices: the first serves the edit and both verdicts, the second the two
 * photo cases.
 */
const [awaitsReview, lacksPhotos] = ['2203', '2212']

/**
 * Opens the detail screen and waits for its device, since the cases reach into the device at once.
 * They read stored and verdicts again after a tap, which shows later changes only as long as these
 * are the live records and not copies.
 */
async function returnedDevice({ app, world }: Phone, oldid: string) {
  const screen = new OldProductDetailController(app.forPage(), oldid, '3')
  await passUntil(() => screen.device.oldProductInfo)
  return { screen, stored: world.use(OldProducts).byId(oldid)!, verdicts: world.use(OldProducts).verdicts }
}

export const storeTaskWrites: LostWrite[] = [
  {
    name: 'the photo of a returned device',
    operation: 'InsertOldProductImage',
    phone,
    async open(given) {
      const { screen, stored } = await returnedDevice(given, lacksPhotos)
      // A function and not a constant, so that each use looks up the slot that is in the list now,
      // even if the list was replaced after the photo was sent.
      const slot = () => screen.device.oldProductImages[1]!
      return { tap: () => screen.photos.takePhoto(slot()), work: () => [stored.photos.length, slot().IMAGEID] }
    },
    told: [],
  },
  {
    name: 'the deletion of such a photo',
    operation: 'DeleteOldProductImage',
    phone,
    async open(given) {
      const { screen, stored } = await returnedDevice(given, lacksPhotos)
      const slot = () => screen.device.oldProductImages[0]!
      return {
        // Once the slot is empty a further tap ends here with false and sends no second deletion;
        // while it still holds its photo, the deletion goes out again.
        tap: async () => holdsPhoto(slot()) && screen.photos.deleteImage(slot()),
        work: () => [stored.photos.length, slot().IMAGEID],
      }
    },
    told: [],
  },
  {
    name: 'the state of a returned device',
    operation: 'UpdateOldProductInfo',
    phone,
    async open(given) {
      const { screen, stored } = await returnedDevice(given, awaitsReview)
      await screen.edit.showHideEditPanel(true)
      screen.edit.lstAccessories[1]!.selected = true
      return { tap: () => screen.edit.updateInfo(), work: () => [stored.accessoryText, screen.edit.showEdit] }
    },
    told: [networkText],
  },
  ...[true, false].map((isApproved): LostWrite => ({
    name: `the ${isApproved ? 'approval' : 'rejection'} of a returned device`,
    operation: 'ApprovedOldProduct',
    phone,
    async open(given) {
      const { screen, verdicts } = await returnedDevice(given, awaitsReview)
      const { approval, device } = screen
      // Only a rejection needs the panel and a reason: with isApproved false the panel is opened
      // and the reason filled in, with true it gets false and the reason stays as it was.
      approval.showHideUnverifyPanel(!isApproved)
      if (!isApproved) approval.unverifyReason = 'Máy mất'
      return {
        // An approval goes out only while it is offered, a rejection only while its panel is open.
        // After a verdict that has changed the screen, another tap does nothing.
        tap: async () =>
          (isApproved ? approval.offersApproval : approval.showUnverify) && approval.approveProduct(isApproved),
        work: () => [verdicts.length, device.oldProductInfo?.STATUSID, approval.showUnverify, approval.unverifyReason],
      }
    },
    told: [],
  })),
  {
    name: 'a device that is taken for its sticker',
    operation: 'UpdateConfirmReceivedInfo',
    phone,
    async open({ app, world }) {
      app.use(SellingStore).choose({ storeIDField: 501, storeShortNameField: 'NT' })
      const screen = new PhoneStickerController(app.forPage())
      // Waits for both lists, as the totals that work reads could otherwise still change while the
      // screen's own jobs are loading.
      await passUntil(() => screen.waiting.rows.length > 0 && !screen.own.loading)
      const taken = () => world.use(StickerWork).jobs.filter(({ takenBy }) => takenBy).length
      const [job] = screen.waiting.rows
      // Looks for the first job by its IMEI instead of its place: when that job leaves the list,
      // another row moves up, and a tap on row 0 would take the wrong device.
      const offered = () => screen.waiting.rows.find(({ IMEI }) => IMEI === job!.IMEI)
      return {
        tap: async () => offered() && screen.UpdateReceiveInfo(offered()!),
        work: () => [taken(), screen.TotalAllSo, screen.TotalSo],
      }
    },
    told: [],
  },
  {
    name: 'a review of a store',
    operation: 'AddStoreReview4C',
    phone,
    async open({ app, world }) {
      const screen = new StoreReviewController(app.forPage())
      await passUntil(() => screen.sheet.isComplete)
      for (const criterion of screen.sheet.Criterias) criterion.isPass = true
      return {
        tap: () => screen.save(),
        work: () => [world.use(Reviews).filed.length, screen.isSaved, screen.userIsValid],
      }
    },
    told: [],
  },
  {
    name: 'a notification that is deleted',
    operation: 'UpdateNotifyRead',
    phone: { user: '2001' },
    async open({ app }) {
      const screen = new NotificationController(app.forPage())
      await passUntil(() => screen.notifications.length > 1)
      // Ticked once here and not in tap, so a repeated tap goes with whatever the first one left
      // ticked. With nothing ticked there is nothing to delete, which fits the text in told that
      // asks for a choice.
      screen.ticked = [screen.notifications[0]!.NotifyID]
      return { tap: () => screen.DeleteNoAll(), work: () => [screen.notifications.length, screen.ticked] }
    },
    told: ['Vui lòng chọn thông báo muốn xóa.'],
  },
  {
    name: 'the photos of a campaign',
    operation: 'UpdateCampaignReport',
    phone,
    async open({ app, world }) {
      const screen = new POSMDetailController(app.forPage(), '221')
      await passUntil(() => screen.state === 'ready')
      await screen.takePhoto(screen.PosmStore[0]!)
      return {
        tap: () => screen.save(),
        // Gives one boolean for each item in the store; with two items of which only the first has
        // a photo, that is [true, false].
        work: () =>
          world
            .use(Campaigns)
            .byId('221')!
            .inStore.map(({ Image }) => !!Image),
      }
    },
    told: [networkText, 'Lưu thành công.'],
  },
]
