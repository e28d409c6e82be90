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

/** Files kept on the device. Paths have "/" between their parts; every failure is a `FileError`. */
export interface Files {
  read(folder: Folder, path: string): Promise<Blob>
  /** Writes the whole file, making it and its folders when they are missing. */
  write(folder: Folder, path: string, content: string | Blob): Promise<void>
  remove(folder: Folder, path: string): Promise<void>
  exists(folder: Folder, path: string): Promise<boolean>
  /** Names of the files directly in a folder; empty when it doesn't exist. */
  list(folder: Folder, path: string): Promise<string[]>
  /** Moves a file within its folder, over an existing one. */
  move(folder: Folder, from: string, to: string): Promise<void>
}
