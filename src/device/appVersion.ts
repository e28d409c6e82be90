import { version } from '../../package.json'

export interface AppVersion {
  /** Version of the installed app, "2.9.10"; rejects when the device can't tell it. */
  read(): Promise<string>
}

export const browserAppVersion: AppVersion = { read: async () => version }
