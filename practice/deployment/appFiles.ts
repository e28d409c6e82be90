import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { MiddlewareHandler } from 'hono'
import { getMimeType } from 'hono/utils/mime'
import { contentSecurityPolicy } from './contentSecurityPolicy'

type Files = Map<string, Uint8Array<ArrayBuffer>>

/** Hands out the built app as a deployment should: in Brotli where it can, and `assets/` to be kept for good. */
export function appFiles(plain: Files, brotli: Files): MiddlewareHandler {
  return async (c, next) => {
    const name = c.req.path === '/' ? 'index.html' : c.req.path.slice(1)
    const content = plain.get(name)
    if (!content) return next()
    const smaller = /\bbr\b/.test(c.req.header('Accept-Encoding') ?? '') && brotli.get(name)
    return c.body(smaller || content, 200, {
      'Content-Type': getMimeType(name) ?? 'application/octet-stream',
      // Their names change with their content.
      'Cache-Control': name.startsWith('assets/') ? 'max-age=31536000, immutable' : 'no-cache',
      Vary: 'Accept-Encoding',
      ...(name.endsWith('.html') && { 'Content-Security-Policy': contentSecurityPolicy }),
      ...(smaller && { 'Content-Encoding': 'br' }),
    })
  }
}

export function readBuild(): Files {
  const files = readdirSync('dist', { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile())
  return new Map(
    files.map((file) => {
      const path = join(file.parentPath, file.name)
      return [relative('dist', path).replaceAll('\\', '/'), new Uint8Array(readFileSync(path))]
    }),
  )
}

/** The files in Brotli at its best. That is slow, so each content is packed once and kept. */
export async function packed(files: Files): Promise<Files> {
  const folder = '.cache/brotli'
  mkdirSync(folder, { recursive: true })
  const entries = [...files].map(async ([name, content]) => {
    const kept = join(folder, createHash('sha256').update(content).digest('hex'))
    if (!existsSync(kept)) {
      const fresh = join(folder, crypto.randomUUID())
      writeFileSync(fresh, await promisify(brotliCompress)(content))
      renameSync(fresh, kept)
    }
    return [name, new Uint8Array(readFileSync(kept))] as const
  })
  return new Map(await Promise.all(entries))
}
