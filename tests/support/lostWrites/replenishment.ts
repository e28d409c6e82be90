/*
 * Brings two replenishment screens to the moment before a write and hands back the means to try
 * it. open walks a screen through its steps against the practice world, and the tap and work it
 * returns share that one screen, so each call goes on from where the last one left it. tap sends
 * the write; work lets push() finish and then gathers the screen's step and the server's stock.
 */
import { AddProductLocationNewController } from '@/module/whs/replenishment/tasks/AddProductLocationNewController'
import { AddProductLocationInventory_Alphabet_NewController } from '@/module/whs/replenishment/zones/AddProductLocationInventory_Alphabet_NewController'
import ReasonsDialog from '@/module/whs/replenishment/zones/reasons/ReasonsDialog.vue'
import { TaskBoard } from '@practice/replenishment/TaskBoard'
import { Zones } from '@practice/zoneRefill/Zones'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { isShown } from '../dialogs'
import { settled } from '../pass'
import { serverStock } from '../serverStock'
import type { LostWrite } from './LostWrite'

const noNetwork = 'Wifi mất kết nối'

export const replenishmentWrites: LostWrite[] = [
  {
    name: 'a put that the server has handed out as a task',
    operation: 'UpdateAddProduct',
    async open({ app, world, push }) {
      const screen = new AddProductLocationNewController(app.forPage())
      await screen.initialise()
      screen.areas.toggleSelection(130)
      await settled(screen.GetProductSelectedLocation())
      const { task, taken } = screen.current!
      return {
        // Each tap enters one fewer than the tap before, say 5, then 4, then 3, so the stock can
        // show which entry counted.
        tap: () => {
          // What the server may know already goes again as it was.
          taken.entry.Quantity = Number(taken.entry.Quantity) - 1
          return screen.Accept(1)
        },
        work: async () => {
          await push()
          return [screen.step, world.use(TaskBoard).statuses, serverStock(world, task.PRODUCTNAME)]
        },
      }
    },
    told: [noNetwork],
  },
  {
    name: 'a reserve shelf that is told as empty, beside another reason',
    operation: 'ClearLocaitonStockInfoQuantity',
    async open({ app, world, push }) {
      const screen = new AddProductLocationInventory_Alphabet_NewController(app.forPage())
      await screen.start.initialise('-1')
      screen.start.SelectLocation(250)
      await screen.StartStocking()
      await screen.CheckCharacter(true)
      await screen.BeginAddProduct()
      await screen.CheckCharacter(true)
      const { goods, entry } = stepAt(screen, 'put').put
      entry.lines[0]!.units[0]!.QUANTITY = 1
      await screen.Accept()
      screen.adjustment.ticked = ['IsNoneQuantity', 'IsWrongQuantityUnit']
      return {
        // While the reasons dialog is open a tap sends the feedback; once it has closed, the same
        // tap accepts the step instead.
        tap: () => (isShown(app, ReasonsDialog) ? screen.adjustment.btnSendFeedback() : screen.Accept()),
        work: async () => {
          // More than a reading: it accepts the step before it looks, so a call to work can itself
          // move the screen on.
          await settled(screen.Accept())
          await push()
          const { feedback } = world.use(Zones)
          return [screen.step.at, feedback, serverStock(world, goods.total.PRODUCTNAME)]
        },
      }
    },
    told: [noNetwork, 'Đã cập nhật báo gợi ý điều chỉnh!', 'Nếu bạn còn cầm 12 Chai Dầu mè', 'Hoàn tất châm hàng!'],
  },
]
