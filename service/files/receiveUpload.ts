import type { IncomingMessage } from 'node:http'
import { finished } from 'node:stream/promises'
import { Busboy, type BusboyFileStream, type BusboyInstance } from '@fastify/busboy'
import type { FileStore } from './FileStore.ts'

export interface Upload {
  storedAs: string
  name: string
  mime: string
  size: number
  /** What the form says about the file. */
  fields: Map<string, string>
}

/** The sender's fault, in words for them. */
export class UploadRefused extends Error {
  readonly status: number

  constructor(status: number, message: string) {
    super(message)
    this.status = status
  }
}

const broken = () => new UploadRefused(400, 'The upload is not complete. Please try again.')

/** Browsers escape these three signs in a file's name, and no others. */
const readName = (name: string) =>
  name
    .replace(/%(0A|0D|22)/g, (sign) => decodeURIComponent(sign))
    .trim()
    .normalize() || 'file'

const readMime = (mime: string) => (/^[\w.+-]+\/[\w.+-]+$/.test(mime) ? mime : 'application/octet-stream')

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

/** Stores the file of a form while it arrives, so that a film needs no memory. What fails leaves nothing behind. */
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
    // The rest must still be read, or the browser reports a lost connection in place of the reason.
    request.unpipe(form)
    request.resume()
    parts.file?.content.destroy()
    const storedAs = await parts.file?.stored.catch(() => undefined)
    if (storedAs) await files.remove(storedAs)
    throw error
  }
}
