import type { EvidenceKind } from '../shared/evidence/EvidenceStore'
import { deliveryStages, type Stage } from '../shared/evidence/records'

/** What the two offline pages differ in. */
export interface Profile {
  title: string
  kind: EvidenceKind
  stages: Stage[]
  /** Each photo gets a position of its own, or none; otherwise the last known one serves. */
  needsNewPosition: boolean
  /** For a picture that can't be made into a record: caption in the error log, and text for the worker. */
  failure: { caption: string; text: string }
}

export const cameraFailure = {
  caption: 'Error DetailController.TakePhotoOffline',
  text: 'Lỗi khi chup hinh offline giao hang (getPicture)',
}

export const deliveryProfile: Profile = {
  title: 'CHỤP HÌNH GIAO HÀNG',
  kind: 'delivery',
  stages: deliveryStages,
  needsNewPosition: true,
  failure: cameraFailure,
}

export const warrantyProfile: Profile = {
  title: 'CHỤP HÌNH BẢO HÀNH',
  kind: 'warranty',
  stages: [
    { heading: '1. Hình đến nhà khách', StatusID: 4, TypeID: 4 },
    { heading: '2. Hình tình trạng lỗi/ Hoàn tất', StatusID: 5, TypeID: 5 },
    { heading: '3. Hình Imei/ Phiếu BH', StatusID: 6, TypeID: 6 },
  ],
  needsNewPosition: false,
  failure: {
    caption: 'Error WarrantyOfflineController.TakePhotoOffline',
    text: 'Lỗi khi chup hinh offline bảo hàng (getPicture)',
  },
}
