/*
 * Joins the parts of the detail page around one `ShownDevice`, which holds what the server last
 * reported. Editing, photos and approval all receive that same instance, so a reload reaches each
 * of them.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { DeviceApproval } from './DeviceApproval'
import { DeviceEdit } from './DeviceEdit'
import { DevicePhotos } from './DevicePhotos'
import { ShownDevice } from './ShownDevice'

/** One returned device: its state and accessories, its photos, and a reviewer's verdict. */
export class OldProductDetailController extends Screen {
  readonly device: ShownDevice
  readonly edit: DeviceEdit
  readonly photos: DevicePhotos
  readonly approval: DeviceApproval

  constructor(app: PageApp, oldid: string, siteid: string) {
    super(app)
    this.device = new ShownDevice(app, oldid, siteid)
    this.edit = new DeviceEdit(app, this.device)
    this.photos = new DevicePhotos(app, this.device)
    this.approval = new DeviceApproval(app, this.device)
    // Not awaited: `oldProductInfo` is still null when the constructor returns.
    void this.device.loadInfo()
  }

  openWebLink(): void {
    const link = this.device.oldProductInfo?.WEBLINK?.trim() ?? ''
    if (/^https?:\/\/\w/i.test(link)) this.app.device.webView.openOutside(link)
    else this.app.alert('Máy này chưa có địa chỉ web hợp lệ.')
  }
}
