import type { Settings } from '@/app/settings'
import { browserAppVersion } from './appVersion'
import { BrowserBluetoothSerial } from './bluetoothSerial'
import { browserCamera } from './camera'
import { browserContentUpdates } from './contentUpdates'
import { browserDatabases } from './database'
import type { Device } from './Device'
import { DeviceCipher } from './DeviceCipher'
import { browserEvents } from './deviceEvents'
import { browserRecord } from './deviceRecord'
import { browserDialogs } from './dialogs'
import { browserFileOpener } from './fileOpener'
import { browserFiles } from './files'
import { browserHttpDevices } from './httpDevices'
import { ProtectedStorage } from './keyValueStore'
import { browserMaps } from './maps'
import { browserServices, isInShell, shellServices } from './nativeServices'
import { browserNetwork } from './network'
import { browserPosition } from './position'
import { browserPush } from './push'
import { BrowserRecognition } from './recognition'
import { browserScanner } from './scanner'
import { BrowserSerial } from './serial'
import { browserSpeech } from './speech'
import { browserWebView } from './webView'

/** The phone as a browser gives it; inside the native shell the same, with the shell's own services. */
export async function browserDevice(settings: Settings): Promise<Device> {
  const cipher = await DeviceCipher.open()
  const [protectedStorage, network, record] = await Promise.all([ProtectedStorage.open(cipher), browserNetwork(), browserRecord(settings.platform)])
  const webView = browserWebView(() => protectedStorage.saved())
  return {
    localStorage,
    protectedStorage,
    files: browserFiles,
    fileOpener: browserFileOpener(browserFiles),
    databases: browserDatabases(),
    dialogs: browserDialogs(),
    network,
    record,
    appVersion: browserAppVersion,
    events: browserEvents(),
    webView,
    contentUpdates: browserContentUpdates,
    push: browserPush,
    maps: browserMaps,
    native: isInShell() ? shellServices : browserServices(localStorage, webView, cipher),
    scanner: browserScanner,
    camera: browserCamera,
    speech: browserSpeech,
    recognition: new BrowserRecognition(),
    usbSerial: new BrowserSerial(),
    bluetoothSerial: new BrowserBluetoothSerial(),
    position: browserPosition,
    httpDevices: browserHttpDevices,
  }
}
