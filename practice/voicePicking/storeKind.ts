import { inFramedList } from '@/lib/framedList'
import type { Switch } from '../guide/Guide'
import { choice } from '../guide/switches'
import type { World } from '../World'

const kinds = { plain: 'Thường', greenBox: 'Thùng xanh', testLine: 'Thùng xanh và line chờ' }

/** How the practice warehouse picks and ships. A phone learns of it when the app starts. */
export function setStoreKind({ storeSettings, warehouse }: World, kind: keyof typeof kinds): void {
  storeSettings.lstStorePackageTool = kind === 'plain' ? '' : `,${warehouse.storeId},`
  storeSettings.lstStoreTestLine = kind === 'testLine' ? `,${warehouse.storeId},` : ''
}

/** A guide's first step. */
export function openStep(tool: string): string {
  return `Đăng nhập bằng \`1001\`, mật khẩu \`1\`, rồi mở "${tool}".`
}

/** Follows it where the kind of store matters: another guide may have left another. */
export function storeKindStep(kind: keyof typeof kinds): string {
  return `Ở mục "Thiết lập" cuối trang này chọn loại kho "${kinds[kind]}", rồi tải lại ứng dụng.`
}

export function storeKindSwitch(world: World): Switch {
  const { storeSettings, warehouse } = world
  const boxed = inFramedList(storeSettings.lstStorePackageTool, warehouse.storeId) ? 'greenBox' : 'plain'
  const kind = inFramedList(storeSettings.lstStoreTestLine, warehouse.storeId) ? 'testLine' : boxed
  return {
    ...choice('Loại kho', kinds, kind, (chosen) => setStoreKind(world, chosen)),
    note: 'Tải lại ứng dụng sau khi đổi.',
  }
}
