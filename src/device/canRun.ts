import type { Device } from './Device'

/**
 * False where nobody could even sign in. A page can't write files over plain HTTP, in a private window of Firefox, and in
 * Safari before iOS 26; a shell may bring its own.
 */
export async function canRun(): Promise<boolean> {
  if (!('hasOwn' in Object)) return false
  if ((window.nativeShell as Partial<Device> | undefined)?.files) return true
  if (!('FileSystemFileHandle' in window && 'createWritable' in FileSystemFileHandle.prototype)) return false
  return navigator.storage.getDirectory().then(
    () => true,
    // What else may refuse, such as a full phone, passes.
    ({ name }: Error) => name !== 'SecurityError',
  )
}
