import type { IncomingMessage } from 'node:http'
import { finished } from 'node:stream/promises'
import { Busboy, type BusboyFileStream, type BusboyInstance } from '@fastify/busboy'
import { composed } from '../../src/contracts/composed.ts'
import type { FileStore } from './FileStore.ts'
import { readMime } from './readMime.ts'

export interface Upload {
  storedAs: string
  name: string
  mime: string
  size: number
  /** The other form fields. */
  fields: Map<string, string>
}

/** A client error, with a message for users. */
export class UploadRefused extends Error {
  readonly status: number

  constructor(status: number, message: string) {
    super(message)
    this.status = status
  }
}

const broken = () => new UploadRefused(400, 'The upload is not complete. Please try again.')

/** Browsers percent-encode only these three characters in file names. */
const readName = (name: string) =>
  composed(name.replace(/%(0A|0D|22)/g, (sign) => decodeURIComponent(sign)).trim()) || 'file'

function openForm(request: IncomingMessage, maxMegabytes: number): BusboyInstance {
  try {
    const headers = { ...request.headers, 'content-type': request.headers['content-type'] ?? '' }
    const fileSize = maxMegabytes * 1_048_576
    return new Busboy({ headers, limits: { files: 1, fileSize, fields: 20, fieldSize: 10_000 } })
  } catch {
    throw new UploadRefused(400, 'The upload is no form with a file')
  }
}

interface Arriving {
  content: BusboyFileStream
  name: string
  mime: string
  stored: Promise<string>
}

/** Streams the uploaded file to disk. A failed upload leaves no file. */
export async function receiveUpload(
  request: IncomingMessage,
  files: FileStore,
  maxMegabytes: number,
): Promise<Upload> {
  const form = openForm(request, maxMegabytes)
  const fields = new Map<string, string>()
  const parts: { file?: Arriving } = {}
  try {
    await new Promise<void>((resolve, reject) => {
      form.on('field', (field, value) => fields.set(field, value))
      form.on('file', (_field, content, name, _encoding, mime) => {
        const stored = files.save(content, name)
        stored.catch(reject)
        parts.file = { content, name: readName(name), mime: readMime(mime), stored }
      })
      form.on('finish', resolve)
      form.on('error', () => reject(broken()))
      finished(request, { writable: false }).catch(() => reject(broken()))
      request.pipe(form)
    })
    if (!parts.file) throw new UploadRefused(400, 'The upload holds no file')
    const { content, name, mime, stored } = parts.file
    const storedAs = await stored
    if (content.truncated) throw new UploadRefused(413, `A file may have at most ${maxMegabytes} MB`)
    return { storedAs, name, mime, size: content.bytesRead, fields }
  } catch (error) {
    // Drain the request, or the browser reports a connection error instead of the response.
    request.unpipe(form)
    request.resume()
    parts.file?.content.destroy()
    const storedAs = await parts.file?.stored.catch(() => undefined)
    if (storedAs) await files.remove(storedAs)
    throw error
  }
}
