import { createHash } from 'node:crypto'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, sep } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Handler } from './answers.ts'

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

const compressible = /text|javascript|json|svg/
const compress = promisify(gzip)

interface PageFile {
  body: Buffer
  packed?: Buffer
  type: string
  tag: string
}

/** Serves the built client: its files as they are, and the page shell for every application path. */
export function pageFiles(folder: string): Handler {
  const loaded = new Map<string, Promise<PageFile | undefined>>()

  async function load(path: string): Promise<PageFile | undefined> {
    const file = join(folder, path)
    if (!(await stat(file).catch(() => undefined))?.isFile()) return undefined
    const body = await readFile(file)
    const type = types[extname(file)] ?? 'application/octet-stream'
    return {
      body,
      packed: compressible.test(type) ? await compress(body) : undefined,
      type,
      tag: `"${createHash('sha1').update(body).digest('base64url')}"`,
    }
  }

  async function fileAt(path: string) {
    const loading = loaded.get(path) ?? load(path)
    loaded.set(path, loading)
    const file = await loading
    // Addresses that lead nowhere come in any number.
    if (!file) loaded.delete(path)
    return file
  }

  return async (request, response, url) => {
    // The address of a file can be written in any number of ways, and each file is kept by its path.
    const path = join('/', decodeURIComponent(url.pathname)).replaceAll(sep, '/')
    // A missing module must fail as one: the shell in its place would be read as a script.
    const isFile = extname(path) !== '' && !path.startsWith('/apps/') && !path.startsWith('/@')
    const file = await fileAt(isFile ? path : '/index.html')
    if (!file) {
      const notFound = await fileAt('/404.html')
      response.writeHead(404, { 'content-type': types['.html'] }).end(notFound?.body)
      return
    }
    response.setHeader('content-type', file.type)
    response.setHeader('etag', file.tag)
    response.setHeader('vary', 'accept-encoding')
    response.setHeader(
      'cache-control',
      path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
    )
    if (request.headers['if-none-match'] === file.tag) {
      response.writeHead(304).end()
      return
    }
    const packed = request.headers['accept-encoding']?.includes('gzip') ? file.packed : undefined
    if (packed) response.setHeader('content-encoding', 'gzip')
    response.setHeader('content-length', (packed ?? file.body).length)
    response.writeHead(200).end(request.method === 'HEAD' ? undefined : (packed ?? file.body))
  }
}
