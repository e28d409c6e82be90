/** data: the app's own data directory; root: the root of the persistent file system. */
export type Folder = 'data' | 'root'

/** A failed file operation with the platform's number for it. */
export class FileError extends Error {
  constructor(
    /** 1 not found, 2 not allowed, 4 not readable, 6 can't be changed, 10 device full, 1000 unknown. */
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** The number of a `FileError`, or of what a shell gives in its place; undefined for any other failure. */
export function fileErrorCode(failure: unknown): number | undefined {
  const code = (failure as Partial<FileError> | null)?.code
  return typeof code === 'number' ? code : undefined
}

/** Files kept on the device. Paths have "/" between their parts; every failure is a `FileError`. */
export interface Files {
  read(folder: Folder, path: string): Promise<File>
  /** Writes the whole file, making it and its folders when they are missing. */
  write(folder: Folder, path: string, content: string | Blob): Promise<void>
  remove(folder: Folder, path: string): Promise<void>
  exists(folder: Folder, path: string): Promise<boolean>
  /** Names of the files directly in a folder; empty when it doesn't exist. */
  list(folder: Folder, path: string): Promise<string[]>
  /** Moves a file within its folder, over an existing one. */
  move(folder: Folder, from: string, to: string): Promise<void>
  /** The file's own address, like "file:///…". A browser's files have none. */
  address?(folder: Folder, path: string): Promise<string>
}

/** The browser's private file system; the data directory is a folder in its root. */
export const browserFiles: Files = {
  read: (folder, path) =>
    inDirectory(folder, path, async (directory, name) => (await directory.getFileHandle(name)).getFile()),

  write: (folder, path, content) =>
    inDirectory(
      folder,
      path,
      async (directory, name) => {
        const file = await (await directory.getFileHandle(name, { create: true })).createWritable()
        await file.write(content)
        // Only now does the new content take the place of the old.
        await file.close()
      },
      { create: true },
    ),

  remove: (folder, path) => inDirectory(folder, path, (directory, name) => directory.removeEntry(name)),

  exists: (folder, path) => browserFiles.read(folder, path).then(() => true, whenMissing(false)),

  list: (folder, path) =>
    inDirectory(folder, path + '/.', async (directory) => {
      const names: string[] = []
      for await (const [name, entry] of directory.entries()) if (entry.kind === 'file') names.push(name)
      return names
    }).catch(whenMissing([])),

  async move(folder, from, to) {
    const content = await browserFiles.read(folder, from)
    if (from === to) return
    await browserFiles.write(folder, to, content)
    await browserFiles.remove(folder, from)
  },
}

const dataDirectory = 'files'

/** Works on the last part of `path` in the directory that the parts before it name. */
async function inDirectory<T>(
  folder: Folder,
  path: string,
  work: (directory: FileSystemDirectoryHandle, name: string) => Promise<T>,
  options?: FileSystemGetDirectoryOptions,
): Promise<T> {
  const names = path.split('/').filter((name) => name !== '')
  const last = names.pop() ?? ''
  if (folder === 'data') names.unshift(dataDirectory)
  try {
    let directory = await navigator.storage.getDirectory()
    for (const name of names) directory = await directory.getDirectoryHandle(name, options)
    return await work(directory, last)
  } catch (error) {
    throw new FileError(codes[(error as Error).name] ?? 1000, String(error))
  }
}

const codes: Record<string, number> = {
  NotFoundError: 1,
  // A folder where a file was asked for, or the other way round.
  TypeMismatchError: 1,
  NotAllowedError: 2,
  SecurityError: 2,
  NotReadableError: 4,
  NoModificationAllowedError: 6,
  InvalidModificationError: 6,
  QuotaExceededError: 10,
}

function whenMissing<T>(answer: T): (error: unknown) => T {
  return (error) => {
    if (error instanceof FileError && error.code === 1) return answer
    throw error
  }
}
