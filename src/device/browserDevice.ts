/*
 * Builds the one `Device` through which the app reaches the phone. What other parts are made from,
 * such as the cipher, the protected storage and the files, is settled first; then the browser's
 * capabilities are gathered, and last the shell's take the places of those it offers. A part keeps
 * what it was built with, so a later replacement in `device` doesn't reach into it.
 */
import { browserAppVersion } from './appVersion'
import { BrowserBluetoothSerial } from './bluetoothSerial'
import { browserServices } from './browserServices'
import { browserAlbum } from './camera/album'
import { browserCamera } from './camera/camera'
import { browserScanner } from './camera/scanner'
import { browserContentUpdates } from './contentUpdates'
import { browserDatabases } from './database/database'
import type { Device } from './Device'
import { browserEvents } from './deviceEvents'
import { browserRecord } from './deviceRecord'
import { browserDialogs } from './dialogs/dialogs'
import { browserHttpDevices } from './httpDevices'
import { browserMaps } from './maps'
import { isInShell, shellServices } from './nativeShell'
import { browserNetwork } from './network'
import { browserPosition } from './position'
import { browserPush } from './push'
import { BrowserRecognition } from './recognition'
import { BrowserSerial } from './serial'
import { browserSpeech } from './speech'
import { DeviceCipher } from './storage/DeviceCipher'
import { browserFileOpener } from './storage/fileOpener'
import { browserFiles } from './storage/files'
import { browserFileTransfer } from './storage/fileTransfer'
import { ProtectedStorage } from './storage/keyValueStore'
import { browserWebView } from './webView'

/**
 * The phone as a browser gives it. A native shell brings its own services, and may offer any capability under its name
 * in `window.nativeShell`: that replaces the browser's. Such a capability fails with plain objects that have the members of
 * its contract's errors.
 */
export async function browserDevice(platform: string, routingService?: string): Promise<Device> {
  // Without a shell this is empty, so every lookup below finds nothing and the browser's
  // capability stays.
  const offered = (window.nativeShell ?? {}) as Partial<Device>
  const cipher = await DeviceCipher.open()
  // The cipher had to come before, as the protected storage opens with it. These three don't need
  // one another and open together; if one rejects, there is no device at all.
  const [protectedStorage, network, record] = await Promise.all([
    ProtectedStorage.open(cipher),
    browserNetwork(),
    browserRecord(platform),
  ])
  // Handed over as a function, so `saved()` runs when the web view calls it, not now.
  const webView = browserWebView(() => protectedStorage.saved())
  // Chosen ahead of the loop below: the opener and the transfer must work on the same files as the
  // rest of the app, also when a shell brings them.
  const files = offered.files ?? browserFiles
  const device: Device = {
    localStorage,
    protectedStorage,
    files,
    fileOpener: browserFileOpener(files),
    fileTransfer: browserFileTransfer(files, fetch),
    databases: browserDatabases(),
    dialogs: browserDialogs(),
    network,
    record,
    appVersion: browserAppVersion,
    events: browserEvents(),
    webView,
    contentUpdates: browserContentUpdates,
    push: browserPush,
    maps: browserMaps(routingService),
    native: isInShell() ? shellServices : browserServices(localStorage, webView, cipher),
    scanner: browserScanner,
    camera: browserCamera,
    album: browserAlbum,
    speech: browserSpeech,
    recognition: new BrowserRecognition(),
    usbSerial: new BrowserSerial(),
    bluetoothSerial: new BrowserBluetoothSerial(),
    position: browserPosition,
    httpDevices: browserHttpDevices,
  }
  // Goes through the names of `device`, so anything else in the shell's object is ignored. An
  // entry is replaced whole, not merged: a shell's `record` loses the browser's `platform`, which
  // the step after the loop puts back.
  for (const name of Object.keys(device) as (keyof Device)[])
    if (offered[name]) Object.assign(device, { [name]: offered[name] })
  // Not every shell names the platform, on which the folder of the session file depends.
  if (!device.record.platform) device.record = { ...device.record, platform: record.platform }
  return device
}
