import { watch } from 'vue'
import { useApp } from '@/app/useScreen'
import type { PickingProductVoice_Ver2OnlineController } from './PickingProductVoice_Ver2OnlineController'
import { otherPageHint } from './profiles'

/** The older page lacks the panels of some steps. Where the screen waits in one of them, the picker is told what to do. */
export function useOtherPageHints({ walk, wayOut }: PickingProductVoice_Ver2OnlineController): void {
  const app = useApp()
  const tell = (isDue: boolean, step: string) => isDue && app.alert(`${step} ${otherPageHint}`)
  // Each attempt brings a new list, and so is answered again.
  watch(
    () => wayOut.overPicks.listSyncMessagePushDetailBO,
    (picks) => tell(picks.length > 0, 'Lấy thừa số lượng, cần GIÁM SÁT/TRƯỞNG NHÓM xác nhận.'),
  )
  watch(
    () => walk.seals.listBoxNotActiveSeal,
    (boxes) => tell(boxes.length > 0, 'Có thùng xanh chưa được niêm seal.'),
  )
  watch(
    () => wayOut.fullBox.isFullPackage,
    (isListed) => tell(isListed, 'Thùng đầy cần được xuất hàng.'),
  )
}
