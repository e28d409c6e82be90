import type { AppVersion } from './appVersion'
import type { BluetoothSerial } from './bluetoothSerial'
import type { Album } from './camera/album'
import type { Camera } from './camera/camera'
import type { Scanner } from './camera/scanner'
import type { ContentUpdates } from './contentUpdates'
import type { Databases } from './database/database'
import type { DeviceEvents } from './deviceEvents'
import type { DeviceRecord } from './deviceRecord'
import type { Dialogs } from './dialogs/dialogs'
import type { HttpDevices } from './httpDevices'
import type { Maps } from './maps'
import type { NativeServices } from './nativeShell'
import type { Network } from './network'
import type { Position } from './position'
import type { Push } from './push'
import type { Recognition } from './recognition'
import type { Serial } from './serial'
import type { Speech } from './speech'
import type { FileOpener } from './storage/fileOpener'
import type { Files } from './storage/files'
import type { FileTransfer } from './storage/fileTransfer'
import type { KeyValueStore } from './storage/keyValueStore'
import type { WebView } from './webView'

/**
 * What the phone gives the app, one contract for each capability. A capability that is missing answers as its
 * contract says a missing service does; none of them is ever absent.
 */
export interface Device {
  localStorage: KeyValueStore
  /** Encrypted at rest, readable by this app alone. Loaded before the app is built. */
  protectedStorage: KeyValueStore
  files: Files
  fileOpener: FileOpener
  fileTransfer: FileTransfer
  databases: Databases
  dialogs: Dialogs
  network: Network
  record: DeviceRecord
  appVersion: AppVersion
  events: DeviceEvents
  webView: WebView
  contentUpdates: ContentUpdates
  push: Push
  native: NativeServices
  scanner: Scanner
  camera: Camera
  album: Album
  speech: Speech
  recognition: Recognition
  usbSerial: Serial
  bluetoothSerial: BluetoothSerial
  position: Position
  maps: Maps
  httpDevices: HttpDevices
}
