import { execSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { buildWhenChanged } from '../../scripts/buildApp'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the one Chromium of a test run is reached. */
    chromium: string
  }
}

/** Before the first road: the app is built and one Chromium runs for all of them. */
export default async function setup({ provide }: TestProject) {
  await buildWhenChanged()
  const server = await chromium.launchServer({
    executablePath: findChromium() ?? installChromium(),
    args: [
      // Nothing but this machine can be reached, whatever a page asks for.
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost',
      '--disable-quic',
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      // Drawing through an emulated graphics card costs more than all that the app does.
      '--disable-gpu',
      '--disable-software-rasterizer',
    ],
  })
  provide('chromium', server.wsEndpoint())
  return () => server.close()
}

export function findChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  // The first has no window to draw, which halves what a phone costs.
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome']
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram)
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

function installChromium(): string {
  if (!existsSync('/usr/bin/apt-get') || process.getuid?.() !== 0) {
    throw new Error(
      'The browser tests need Chromium: install it (on Debian: apt-get install chromium), or name its program in CHROMIUM.',
    )
  }
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const install = 'apt-get -qq install --no-install-recommends fonts-dejavu-core'
  // An older Debian has only the whole browser.
  execSync(`apt-get -qq update && (${install} chromium-headless-shell || ${install} chromium)`, { env, stdio: 'pipe' })
  return findChromium()!
}
