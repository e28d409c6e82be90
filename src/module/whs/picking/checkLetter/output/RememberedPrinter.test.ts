/*
 * Checks how a chosen printer reaches the waiting job, the screen and the device's storage. A
 * second object on the same app plays the next visit, because the constructor is where the
 * remembered choice is read.
 */
import { expect, test, vi } from 'vitest'
import type { BoxPrinter } from '@/module/whs/shared/printing/print'
import { fillLocalStorage } from '@tests/support/storageFault'
import { workingApp } from '@tests/support/workingApp'
import { RememberedPrinter } from './RememberedPrinter'

const box: BoxPrinter = { PRINTERNAME: 'Máy in Linux', PRINTERSHORTNAME: 'lp1', IPPRINTER: '', IsPrintLinux: true }

test('a choice prints its own job, becomes the screen’s after an abandoned change, and is there at the next visit', async () => {
  const { app } = await workingApp()
  const visit = () => new RememberedPrinter(app)
  const printers = visit()
  const [label, voucher] = [{ print: vi.fn(), ended: vi.fn() }, { print: vi.fn(async () => true) }]
  await printers.GetStoreLinuxPrinter(label)
  printers.close()
  await printers.GetStoreLinuxPrinter(voucher)
  await printers.SelectPrint('Máy in A')
  // No change was asked for yet, so the screen's own printer stays undefined although the choice
  // is already stored.
  expect([printers.printer, visit().printer]).toEqual([undefined, 'Máy in A'])
  await printers.ChangePrintMachine()
  // Closing doesn't take back the request for a change, so the choice made for the voucher below
  // also becomes the screen's.
  printers.close()
  await printers.GetStoreLinuxPrinter(voucher)
  await printers.SelectPrint(box)
  expect([printers.printer, voucher.print.mock.calls]).toEqual([box, [['Máy in A'], [box]]])
  // The label's job was closed before a choice: it never prints, and is told so once with false.
  expect([label.print.mock.calls.length, label.ended.mock.calls]).toEqual([0, [[false]]])
})

test('papers are printed also while the choice can’t be remembered', async () => {
  const { app, device } = await workingApp()
  fillLocalStorage(device)
  const printers = new RememberedPrinter(app)
  const voucher = { print: vi.fn(async () => true) }
  await printers.GetStoreLinuxPrinter(voucher)
  await printers.SelectPrint('Máy in A')
  expect(voucher.print.mock.calls).toEqual([['Máy in A']])
})
