/*
 * Answers the app's calls for promotion campaigns and describes the exercise in a guide. Searches
 * and details are computed from the campaigns of the world at each call. A saved report puts its
 * photos into the uploads and writes their names on the materials, from where the next search
 * counts them and the guide links to them.
 */
import type { Hono } from 'hono'
import type { PosmItem, PosmReportEntry, POSMService as Service } from '@/module/posm/shared/POSMService'
import { picturesPath } from '../../deployment/pictures'
import type { Guide } from '../../guide/Guide'
import type { PracticeArea } from '../../PracticeArea'
import type { World } from '../../World'
import { failOnce, holds, openAs, operationsAt, shopMenu } from '../shared/storeTask'
import { photoLink, Uploads } from '../shared/Uploads'
import { campaignRow, Campaigns } from './Campaigns'

const title = 'Up hình khuyến mãi'

export const posm: PracticeArea = {
  routes: campaignRoutes,
  erpMenu: shopMenu(223, title, 'posm'),
  guides: (world) => [guide(world)],
}

function campaignRoutes(routes: Hono, world: World): void {
  const campaigns = world.use(Campaigns)
  const answers = operationsAt(routes, world, '/Pelqa/Pelqa.asmx')
  // Count and list both use this, so the total agrees with the pages for the same keyword.
  const found = (keyword: string) => campaigns.all.filter(({ name }) => holds(name, keyword)).map(campaignRow)

  answers<Service['countPosm']>('FindCampaignCount', 'text', ({ strKeyword }) => found(strKeyword).length)
  // Pages count from 1: page 2 of size 10 takes the rows from 10 up to, but not including, 20.
  answers<Service['getListPosm']>('FindCampaign', 'text', ({ strKeyword, intPageIndex, intPageSize }) =>
    found(strKeyword).slice((intPageIndex - 1) * intPageSize, intPageIndex * intPageSize),
  )
  answers<Service['getImageUri']>('GetImageUri', 'record', (_, origin) => origin + picturesPath)
  // The reply is a list of one row, or an empty list for an unknown id.
  answers<Service['getPosmDetail']>('GetCampaignById', 'text', ({ intCampaignId }) =>
    found('').filter(({ CampaignID }) => CampaignID === Number(intCampaignId)),
  )
  answers<Service['getPosmStore']>(
    'GetPosmStore',
    'text',
    ({ intCampaignId }) => campaigns.byId(intCampaignId)?.inStore ?? [],
  )
  answers<Service['getPosmtExCommunication']>(
    'GePosmtExCommunication',
    'text',
    ({ intCampaignId }) => campaigns.byId(intCampaignId)?.outside ?? [],
  )
  answers<Service['updateCampaignReport']>('UpdateCampaignReport', 'record', (report) => {
    const campaign = campaigns.byId(report.intCampaignId)
    if (!campaign) return 0
    // Each list is matched with its own kind only: material 3 of campaign 221 is found among the
    // outside entries, but not among the in-store ones.
    const photos = [...pair(report.strPosmAtStore, campaign.inStore), ...pair(report.strPosmEx, campaign.outside)]
    // One unknown material refuses the whole report. This comes before the loop, so a refused
    // report stores no photo and changes no material.
    if (photos.some(({ material }) => !material)) return 0
    // An entry without a photo leaves the material's picture as it was; a new photo replaces the
    // name. The folder must be the one that the guide's links use.
    for (const { material, photo } of photos)
      if (photo) material!.Image = world.use(Uploads).keep(`POSM/${campaign.id}`, photo)
    return 1
  })
}

/** Each entry of a report with its material, if that is of this kind. */
function pair(entries: string, materials: PosmItem[]) {
  // The report spells the key `PosmID`, the materials `PosmId`. The comparison is strict, so an id
  // sent as text matches nothing.
  return (JSON.parse(entries) as PosmReportEntry[]).map(({ PosmID, ImageName }) => ({
    material: materials.find(({ PosmId }) => PosmId === PosmID),
    photo: ImageName,
  }))
}

function guide(world: World): Guide {
  return {
    id: 'posm',
    family: 'Siêu thị',
    title,
    steps: [
      openAs('2001', title),
      'Mở "Tết sum vầy". Kính lúp tìm chương trình theo tên.',
      'Chạm vào từng hình để chụp rồi nhấn "Lưu".',
      'Quay lại: chương trình có dấu tích khi mọi vật phẩm trong siêu thị đã có hình.',
    ],
    tables: [
      {
        title: 'Vật phẩm',
        columns: ['Chương trình', 'Vật phẩm', 'Hình đã nhận'],
        rows: world
          .use(Campaigns)
          .all.flatMap(({ id, name, inStore, outside }) =>
            [...inStore, ...outside].map(({ PosmName, Image }) => [name, PosmName, photoLink(`POSM/${id}`, Image)]),
          ),
      },
    ],
    switches: [failOnce(world, 'Lần lưu tới bị lỗi', 'UpdateCampaignReport')],
  }
}
