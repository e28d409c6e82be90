/*
 * Checks that a label printer is offered with an empty work store list and chosen while the app is
 * offline, and that only a real choice closes the dialog.
 */
import { expect, test } from 'vitest'
import ServicePrinterDialog from '@/module/whs/shared/printing/ServicePrinterDialog.vue'
import { isShown } from '@tests/support/dialogs'
import { workingApp } from '@tests/support/workingApp'
import { LabelPrinter } from './LabelPrinter'

test('is offered without a work store and chosen without a network; its dialog stays until there is a choice', async () => {
  const { app, device } = await workingApp()
  app.$localstorage.setTwice('ListWorkStore', [])
  const printers = new LabelPrinter(app)
  const isAsking = () => isShown(app, ServicePrinterDialog)
  await printers.GetStoreLinuxPrinter()
  app.root.IsOnline = false
  // Without a printer SelectPrint returns before close(), so the dialog must still be shown.
  await printers.SelectPrint(undefined)
  expect(isAsking()).toBe(true)
  await printers.SelectPrint('Máy in A')
  expect([isAsking(), printers.printerName, device.alerts]).toEqual([false, 'Máy in A', []])
})
