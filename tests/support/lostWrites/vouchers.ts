/*
 * Tries the creation of an output voucher from three picking screens: by scanner, with wholesale
 * boxes and with a pallet. prepare has the order picked in the practice world, then open loads it
 * by the same code, puts its goods out and sets the place they go to. That leaves only the voucher
 * for tap, and work shows the vouchers made beside the state of the screen.
 */
import { vi } from 'vitest'
import { PickingProductVoice_Ver2OnlineController } from '@/module/whs/picking/checkLetter/PickingProductVoice_Ver2OnlineController'
import { byLetter } from '@/module/whs/picking/checkLetter/profiles'
import { GreenBoxVoiceController } from '@/module/whs/picking/greenBox/GreenBoxVoiceController'
import { wholesale } from '@/module/whs/picking/greenBox/profiles'
import { PickingProductController } from '@/module/whs/picking/scanner/PickingProductController'
import { Output } from '@practice/picking/output'
import { Dispatch } from '@practice/qualityCheck/Dispatch'
import type { World } from '@practice/World'
import { pickWhole, withLines } from '../picking/pickedOrder'
import type { LostWrite } from './LostWrite'

/**
 * One row for each voucher, the place first and then the quantity of each line: 2 and 5 pieces at
 * S01-01-01 give ['S01-01-01', 2, 5]. A voucher made twice therefore shows as a second row.
 */
const quantities = (world: World) =>
  world.use(Output).vouchers.map(({ place, lines }) => [place, ...lines.map(({ quantity }) => quantity)])

/**
 * Spread first into each case, so a key that a case sets itself would win over the one here.
 */
const write = {
  operation: 'CreateOutputVoucher',
  refusal: JSON.stringify({ IsError: true, Message: 'Không có quyền' }),
  told: ['Kiểm tra lại kết nối mạng', 'Không có quyền', 'Phiếu xuất đã được tạo, nhưng'],
}

export const voucherWrites: LostWrite[] = [
  {
    ...write,
    name: 'the voucher of goods picked by scanner',
    phone: { prepare: (world) => pickWhole(world, 'SC2612000101') },
    async open({ app, world }) {
      const { job, output, voucher } = new PickingProductController(app.forPage())
      await job.scan('SC2612000101')
      await output.OutputProducts()
      output.outputLocation = 'S01-01-01'
      // CreateOutputVoucher is handed over without voucher in front of it, so it must not depend
      // on its caller for this.
      return {
        tap: voucher.CreateOutputVoucher,
        work: () => [quantities(world), output.isLoaded],
      }
    },
  },
  {
    ...write,
    name: 'the voucher of wholesale boxes that go to a line',
    phone: {
      prepare(world) {
        withLines(world)
        pickWhole(world, 'SC2612000501')
      },
    },
    async open({ app, device, world }) {
      const { job, wayOut } = new GreenBoxVoiceController(app.forPage(), wholesale)
      await job.load('SC2612000501')
      job.areas.lstParentLocation[0]!.ISCHECK = true
      await wayOut.output.OutputProducts()
      wayOut.output.outputLocation = wayOut.line.LocationSymbol
      return {
        tap: () => wayOut.leave(),
        work: () => [quantities(world), wayOut.output.isLoaded, device.spoken],
      }
    },
  },
  {
    ...write,
    name: 'the voucher of a pallet, after which its order is picked on',
    phone: {
      prepare(world) {
        withLines(world, 'pallets')
        pickWhole(world, 'SC2617000102')
        // The code and the order must match those that open enters below, or the screen would ask
        // for a pallet that isn't here.
        world.use(Dispatch).pallets.push({ code: 'PL1', order: 'SC2617000102', user: '1001' })
      },
    },
    async open({ app, world }) {
      const { config, job, wayOut, pallets } = new PickingProductVoice_Ver2OnlineController(app.forPage(), byLetter)
      // The setting arrives some time after the screen is made, so the scan waits for it;
      // waitUntil throws if it never comes.
      await vi.waitUntil(() => config.isStorePackageTool)
      await job.scan('SC2617000102')
      job.areas.lstParentLocation[0]!.ISCHECK = true
      await wayOut.OutputProducts()
      pallets.codes.CachePalletCode('PL1')
      pallets.handOff.enter('none')
      wayOut.output.outputLocation = 'IL01-01-01'
      wayOut.line.CheckLine()
      return {
        tap: () => wayOut.leave(),
        work: () => [quantities(world), pallets.holdsPicking()],
      }
    },
  },
]
