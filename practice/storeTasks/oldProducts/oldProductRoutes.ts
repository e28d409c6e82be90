/*
 * Serves the calls for returned devices: searching, details, accessories, photos and the review.
 * Reads and writes work on the same OldProducts of the world, so a change shows in the next read.
 * A device first needs its information, then four photos, and can then be approved or rejected.
 * Refusals come back as ordinary replies, either a message or '0', and not as failed requests.
 */
import type { Hono } from 'hono'
import type { OldProductService as Service } from '@/module/oldproduct/shared/OldProductService'
import { scratchStates, Status, statusNames, type AccessoryChange } from '@/module/oldproduct/shared/records'
import { picturesPath } from '../../deployment/pictures'
import type { World } from '../../World'
import { reviewRight, shop } from '../shared/managers'
import { holds, operationsAt } from '../shared/storeTask'
import { Uploads } from '../shared/Uploads'
import { accessories, OldProducts, photoFolder, siteId, type Device } from './OldProducts'

const base = '/Pelqa/OldProductSvc.asmx'

export function oldProductRoutes(routes: Hono, world: World): void {
  reads(routes, world)
  writes(routes, world)
}

function reads(routes: Hono, world: World): void {
  const state = world.use(OldProducts)
  const answers = operationsAt(routes, world, base)
  const shown = ({ id, name, imei, price, warranty }: Device) => ({
    OLDID: id,
    PRODUCTNAME: name,
    IMEI: imei,
    PRICE: price,
    WARRANTYSTATUS: warranty,
  })

  answers<Service['searchOldProduct']>('GetListOldProducts', 'text', (search) => {
    // A category of -1 and a status of 0 match every device. A search for another store than
    // `shop` finds nothing.
    const found = state.devices.filter(
      ({ name, imei, category, status }) =>
        Number(search.intStoreID) === shop &&
        holds(`${name} ${imei}`, search.strTextSearch) &&
        [-1, category].includes(Number(search.intCategoryId)) &&
        [0, status].includes(Number(search.intStatus)),
    )
    // Pages count from 0 here: with 10 per page, page 2 starts at row 20 and has the last 5 of 25.
    // Each row also carries the total before paging.
    const first = search.intCurrentPage * search.intRecordPerpage
    return found.slice(first, first + search.intRecordPerpage).map((device) => ({
      ...shown(device),
      SITEID: siteId,
      STATUSNAME: statusNames[device.status]!,
      REPRESENTIMAGE: device.photos[0]?.IMAGEMOBILE ?? null,
      TOTALRECORD: found.length,
    }))
  })
  // Thumbnails have no files of their own; the request is sent on to the full picture of the same
  // name.
  routes.get(picturesPath + '/may-cu/Thumbnail/:name', (c) =>
    c.redirect(`${picturesPath}/${photoFolder}/${c.req.param('name')}`),
  )
  answers<Service['getOldProductInfo']>('GetOldProductInfo', 'text', ({ intOldID }, origin) => {
    const device = state.byId(intOldID)
    if (!device) return []
    const WEBLINK = `${origin}/practice/oldproduct`
    return [
      { ...shown(device), PRODUCTCODE: device.code, STATUSID: device.status, DESCRIPTION: device.reason, WEBLINK },
    ]
  })
  answers<Service['getWebOldProductInfo']>('GetWebOldProductInfo', 'text', ({ strProductCode, strIMEI }) => {
    const device = state.byCodes(strProductCode, strIMEI)
    return device ? [{ IMEISTATUSID: device.scratches, ACCESSORIESINCLUDES: device.accessoryText }] : []
  })
  answers<Service['GetOldProductsImage']>(
    'GetOldProductsImage',
    'text',
    ({ intOldID }) => state.byId(intOldID)?.photos ?? [],
  )
  // Compares the codes with their padding, unlike byCodes, so the caller must send them just as
  // GetOldProductInfo gave them.
  answers<Service['GetOldProductAccessories']>(
    'GetOldProductAccessories',
    'text',
    ({ strProductCode, strIMEI }) =>
      state.devices.find(({ code, imei }) => code === strProductCode && imei === strIMEI)?.accessories ?? [],
  )
  const erp = operationsAt(routes, world, '/ERP/Wendo.asmx')
  // Takes the product code without padding. The choice is the same for each known product; an
  // unknown one gets an empty list.
  erp<Service['getAccessoriesByProductID']>('GetPrdAcces', 'text', ({ strProductID }) =>
    state.devices.some(({ code }) => code.trim() === strProductID) ? accessories : [],
  )
}

function writes(routes: Hono, world: World): void {
  const state = world.use(OldProducts)
  const answers = operationsAt(routes, world, base)

  answers<Service['updateOldProductInfo']>('UpdateOldProductInfo', 'record', (update) => {
    const device = state.byCodes(update.strProductCode, update.strIMEI)
    if (!device || device.status === Status.approved) return 'Không thể cập nhật máy này.'
    // Checked before anything is written, so a refused update leaves the device as it was.
    if (!scratchStates[String(update.strStatusID)]) return 'Chưa chọn tình trạng máy.'
    const saved = (changes: AccessoryChange[], ISSELECT: number) =>
      changes.map(({ AccessoriesID, Description = null }) => ({
        ACCESSORIESID: AccessoriesID,
        ISSELECT,
        NOTE: Description,
      }))
    device.scratches = Number(update.strStatusID)
    device.accessoryText = update.strAccessories
    // The new list replaces the old one. Removed accessories stay in it with `ISSELECT` 0, and a
    // missing description becomes null.
    device.accessories = [...saved(update.lstAccessoriesId, 1), ...saved(update.lstRemoveAccessoriesId, 0)]
    // This takes a device out of the state that lacks information, without which
    // InsertOldProductImage refuses its photos.
    state.moveOn(device)
    return 'succeed'
  })
  answers<Service['InsertOldProductImage']>('InsertOldProductImage', 'record', (upload) => {
    const device = state.byId(upload.intOldID)
    const slot = Number(upload.intDisplayOrder)
    if (!device || device.status === Status.lacksInfo || Number(upload.intSiteId) !== siteId) return '0'
    // A slot holds one photo, so the old one must be deleted before another can be sent for it.
    if (device.photos.some(({ DISPLAYORDER }) => DISPLAYORDER === slot)) return '0'
    // Kept only after the checks, so that a refused upload leaves no file behind.
    const IMAGEMOBILE = world.use(Uploads).keep(photoFolder, upload.strImageBase64)
    device.photos.push({ IMAGEID: ++state.lastPhotoId, DISPLAYORDER: slot, IMAGEMOBILE })
    state.moveOn(device)
    return '1'
  })
  answers<Service['DeleteOldProductImage']>('DeleteOldProductImage', 'record', ({ intImageID }) => {
    // The call names only the photo, so its device is found through it.
    const device = state.devices.find(({ photos }) => photos.some(({ IMAGEID }) => IMAGEID === intImageID))
    if (!device || device.status === Status.approved) return '0'
    device.photos = device.photos.filter(({ IMAGEID }) => IMAGEID !== intImageID)
    // Deleting one of four photos takes a device that awaits review back to lacking photos; one in
    // transit keeps its state.
    state.moveOn(device)
    return '1'
  })
  answers<Service['approvedOldProduct']>('ApprovedOldProduct', 'record', (verdict) => {
    const { IsActived: isApproved, strComment: comment, strUserLogin: user = '' } = verdict
    // An unknown user has no rights and is refused in the same way as one without this right.
    if (!world.users.get(user)?.rights?.some(({ FunctionIDs }) => FunctionIDs.includes(reviewRight)))
      return 'Bạn không có quyền duyệt.'
    const device = state.byCodes(verdict.strProductCode, verdict.strImei)
    // Besides a device that awaits review, a rejected one can still be approved and an approved
    // one rejected, but the same verdict cannot be given twice.
    const open: number[] = [Status.awaitsReview, isApproved ? Status.rejected : Status.approved]
    // The codes and the id must point to the same device. An unknown code gives undefined, which
    // differs from the id and is refused here too.
    if (device?.id !== verdict.intOldID || !open.includes(device.status)) return 'Trạng thái máy đã thay đổi.'
    device.status = isApproved ? Status.approved : Status.rejected
    if (!isApproved) device.reason = comment
    // Records slots instead of photo ids: if photo 1001 fills slot 3 and is marked, the verdict
    // holds 3. Ids that are not this device's are ignored.
    const faulty = device.photos
      .filter(({ IMAGEID }) => verdict.arrImageStatus.some((one) => one.ImageID === IMAGEID && one.IsImageError))
      .map(({ DISPLAYORDER }) => Number(DISPLAYORDER))
    state.verdicts.push({ imei: verdict.strImei, isApproved, comment, faulty, user })
    return 'succeed'
  })
}
