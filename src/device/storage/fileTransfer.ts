import type { Files, Folder } from './files'

export interface Download {
  source: string
  folder: Folder
  path: string
  /** A JSON text to post; absent: the file is simply asked for. */
  posted?: string
  /** Told how much has come, from 0 to 1, when the server names the size. */
  progress?: (fraction: number) => void
}

/** Why a file did not arrive. */
export class TransferError extends Error {
  constructor(
    /** 1 not found, 3 no connection or any other refusal. */
    readonly code: 1 | 3,
    /** What the server said in place of the file, or what went wrong. */
    readonly body: string,
  ) {
    super(body)
  }
}

/** Brings files from a server onto the device. */
export interface FileTransfer {
  /** Writes nothing unless all of the file has come. Rejects with a `TransferError`, or a `FileError` of the device. */
  download(download: Download): Promise<void>
}

/** A large file may take any time, as long as it keeps coming. */
const usualSilence = 120_000

export function browserFileTransfer(files: Files, send: typeof fetch): FileTransfer {
  return {
    download: async (download) =>
      files.write(download.folder, download.path, await fetchFile(download, send, usualSilence)),
  }
}

/**
 * The whole file. Rejects with a `TransferError`, also when nothing of it arrives for `longestSilence` milliseconds. With
 * each wait for a part `watch` is told how to give the file up before, and its answer is called when the wait ends.
 */
export async function fetchFile(
  { source, posted, progress }: Omit<Download, 'folder' | 'path'>,
  send: typeof fetch,
  longestSilence: number,
  watch = (_giveUp: () => void) => () => {},
): Promise<Blob> {
  const cancel = new AbortController()
  const giveUp = () => cancel.abort()
  const awaitNext = () => {
    const timer = setTimeout(giveUp, longestSilence)
    const unwatch = watch(giveUp)
    return () => {
      clearTimeout(timer)
      unwatch()
    }
  }
  let arrived = awaitNext()
  try {
    const post = posted ? { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: posted } : {}
    // A newer file may lie at the same address, and few servers say for how long one is good.
    const reply = await send(source, { ...post, cache: 'no-cache', signal: cancel.signal })
    if (!reply.ok || !reply.body) throw new TransferError(reply.status === 404 ? 1 : 3, await reply.text())
    const size = Number(reply.headers.get('Content-Length'))
    const reader = reply.body.getReader()
    const parts: BlobPart[] = []
    let loaded = 0
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      arrived()
      arrived = awaitNext()
      parts.push(part.value)
      loaded += part.value.length
      // The size is that on the wire, which may be compressed.
      if (size > 0) progress?.(Math.min(1, loaded / size))
    }
    return new Blob(parts)
  } catch (error) {
    throw error instanceof TransferError ? error : new TransferError(3, String(error))
  } finally {
    arrived()
  }
}
