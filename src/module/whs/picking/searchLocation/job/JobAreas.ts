import { Part } from '@/app/Part'
import type { ParentLocation, RequestProduct } from '@/module/whs/data/picking/records'
import { allAreas, CheckAllStatusLocation, CheckStatusLocation, GetParentLocation } from './pickAreas'

function sortedBy(areas: ParentLocation[], ...members: ('StoreID' | 'charLocationSymbol')[]): ParentLocation[] {
  const key = (area: ParentLocation) => members.map((member) => area[member].toLowerCase()).join(' ')
  return [...areas].sort((one, other) => key(one).localeCompare(key(other)))
}

/** The areas that the orders' lines name, which of them are finished, and which the picker ticks. */
export class JobAreas extends Part {
  lstParentLocation: ParentLocation[] = []
  /** The box "TẤT CẢ". */
  AllAreas = { IsCheck: false }

  /** Those to choose from. */
  get unfinished(): ParentLocation[] {
    const open = this.lstParentLocation.filter(({ Status }) => !Status)
    return sortedBy(open, 'charLocationSymbol', 'StoreID')
  }

  /** An area keeps its tick when it is finished. */
  get ticked(): ParentLocation[] {
    return this.lstParentLocation.filter(({ IsCheck }) => IsCheck)
  }

  get areFinished(): boolean {
    return CheckAllStatusLocation(this.lstParentLocation)
  }

  /** Makes them anew, without ticks. */
  build(lines: RequestProduct[]): void {
    const areas = lines.length > 0 ? GetParentLocation(lines) : []
    this.AllAreas.IsCheck = false
    if (areas?.length || lines.length === 0) {
      this.lstParentLocation = sortedBy(areas!, 'StoreID', 'charLocationSymbol')
      return
    }
    this.lstParentLocation = [{ ...allAreas }]
    this.app.alert(areas ? 'Không tìm thấy khu vực nào để khởi tạo' : 'Không khởi tạo được danh sách khu vực')
  }

  /** Judges each by the lines that `read` gives for it. False when no area could be made. */
  async SelectLocation(read: (areaId: string) => Promise<RequestProduct[]>): Promise<boolean> {
    if (this.lstParentLocation[0]?.ParentLocationID === allAreas.ParentLocationID) return false
    const judged = this.lstParentLocation.map(async (area) => {
      area.Status = await read(area.ParentLocationID).then(
        (lines) => CheckStatusLocation(lines, area),
        () => false,
      )
    })
    await Promise.all(judged)
    return true
  }

  /** Ticks those of these zones. Of the others, one that isn't finished keeps the picker's tick. */
  tickZones(zones: string[]): void {
    for (const area of this.lstParentLocation)
      area.IsCheck = zones.includes(area.ParentLocationSymbol.split('/')[0]!) || (area.IsCheck && !area.Status)
  }

  /** After "TẤT CẢ" has changed. */
  CheckAllAreas(): void {
    for (const area of this.lstParentLocation) area.IsCheck = this.AllAreas.IsCheck
  }
}
