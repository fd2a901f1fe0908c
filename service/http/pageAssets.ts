import { createHash } from 'node:crypto'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, sep } from 'node:path'

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webm': 'video/webm',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

interface PageFile {
  body: Uint8Array<ArrayBuffer>
  type: string
  tag: string
}

/** Serves the built client through the assets interface of an edge runtime. */
export function pageAssets(folder: string) {
  const loaded = new Map<string, Promise<PageFile | undefined>>()

  async function load(path: string): Promise<PageFile | undefined> {
    const file = join(folder, path)
    if (!(await stat(file).catch(() => undefined))?.isFile()) return undefined
    const body = new Uint8Array(await readFile(file))
    return {
      body,
      type: types[extname(file)] ?? 'application/octet-stream',
      tag: `"${createHash('sha1').update(body).digest('base64url')}"`,
    }
  }

  async function fileAt(path: string) {
    const loading = loaded.get(path) ?? load(path)
    loaded.set(path, loading)
    const file = await loading
    // Unknown paths are unbounded, so they are not cached.
    if (!file) loaded.delete(path)
    return file
  }

  return {
    async fetch(request: Request): Promise<Response> {
      // Normalized, because different URLs can name the same file.
      const path = join('/', decodeURIComponent(new URL(request.url).pathname)).replaceAll(sep, '/')
      const file = await fileAt(path === '/' ? '/index.html' : path)
      if (!file) {
        const notFound = await fileAt('/404.html')
        return new Response(notFound?.body, {
          status: 404,
          headers: { 'content-type': types['.html'] ?? '' },
        })
      }
      const headers = { 'content-type': file.type, etag: file.tag, 'cache-control': 'no-cache' }
      return request.headers.get('if-none-match') === file.tag
        ? new Response(null, { status: 304, headers })
        : new Response(file.body, { headers })
    },
  }
}
