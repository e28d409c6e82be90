/*
 * Describes the web operations for campaigns, their materials and the photo report, with the types
 * of what goes out and comes back. `row` binds the service path once, and each entry adds the
 * operation's name, the form of its answer and the text for a failure. Callers must compare
 * results with `failed` before they use them.
 */
import { operationsAt, servicePaths } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

export interface PosmCampaign {
  CampaignID: number
  CampaignName: string
  BeginDate: string
  EndDate: string
  /** How many in-store materials it has, and how many of them have a photo. */
  NumPosmStore: number
  NumPosmStore_Uploaded: number
}

/** A material. Its two file names may be empty. */
export interface PosmItem {
  /**
   * Spelt otherwise than `PosmID` in the report, so a material can't be sent back as it came.
   */
  PosmId: number
  PosmName: string
  Image: string
  DefaultImage: string
}

export interface PosmReportEntry {
  PosmID: number
  /** The new photo as Base64, or empty. */
  ImageName: string
}

/**
 * Counting takes the same filter as searching, only without a page.
 */
interface Count {
  strKeyword: string
  dtmFromDate: string
  dtmToDate: string
  strUserLogin?: string
}

interface Search extends Count {
  /** From 1. */
  intPageIndex: number
  intPageSize: number
}

interface OfCampaign {
  /**
   * Text, as it comes from the route, though `CampaignID` in the rows is a number.
   */
  intCampaignId: string
  strUserLogin?: string
}

/** Two lists of `PosmReportEntry`, each as JSON text. */
interface Report extends OfCampaign {
  /**
   * The materials outside the store; the next field holds those inside.
   */
  strPosmEx: string
  strPosmAtStore: string
}

const row = operationsAt(servicePaths.staffWork, { auth: 'unchecked' })

export const POSMService = webService({
  getListPosm: row<Search, PosmCampaign[]>('FindCampaign', 'rows', 'Lỗi Lấy ds Posm- POSMService.getListPosm'),
  getPosmDetail: row<OfCampaign, PosmCampaign[]>(
    'GetCampaignById',
    'rows',
    'Lỗi Lấy chi tiết Posm- POSMService.getPosmDetail',
  ),
  getPosmStore: row<OfCampaign, PosmItem[]>(
    'GetPosmStore',
    'rows',
    'Lỗi Lấy ds hình trong siêu thị- POSMService.getPosmStore',
  ),
  getPosmtExCommunication: row<OfCampaign, PosmItem[]>(
    'GePosmtExCommunication',
    'rows',
    'Lỗi Lấy ds hình ngoài siêu thị- POSMService.getPosmtExCommunication',
  ),
  countPosm: row<Count, number>('FindCampaignCount', 'json', 'Lỗi count ds Posm- POSMService.countPosm'),
  getImageUri: row<Record<string, never>, string>(
    'GetImageUri',
    'd',
    'Lỗi lay duong dan hinh - POSMService.getImageUri',
  ),
  /** 1 or "1": saved. */
  updateCampaignReport: row<Report, number | string>(
    'UpdateCampaignReport',
    'd',
    'Lỗi cập nhật báo cáo Posm- POSMService.updateCampaignReport',
  ),
})
/**
 * Gives the constant's name to its instance type as well, so one import serves for both.
 */
export type POSMService = InstanceType<typeof POSMService>
