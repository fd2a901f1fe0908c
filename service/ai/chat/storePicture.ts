import { Readable } from 'node:stream'
import type { ChatFilePart } from '../../../src/contracts/ai/chat.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { filePath } from '../../files/filePath.ts'

export interface NewPicture {
  part: ChatFilePart
  file: { name: string; storedAs: string; mime: string; size: number }
}

const endings: Readonly<Record<string, string>> = {
  'image/png': '.png',
  'image/jpeg': '.jpg',
  'image/webp': '.webp',
  'image/gif': '.gif',
}

/** Stores a picture that a question carries. Other files, such as one that the user already has, stay as they are. */
export async function storePicture(files: FileStore, part: ChatFilePart): Promise<NewPicture | undefined> {
  const [, mime = '', data = ''] = /^data:([\w/+.-]+);base64,(.*)$/s.exec(part.url) ?? []
  const ending = endings[mime]
  if (!ending) return undefined
  const bytes = Buffer.from(data, 'base64')
  const storedAs = await files.save(Readable.from([bytes]), `picture${ending}`)
  const url = filePath({ storedAs })
  return { part: { ...part, url }, file: { name: part.filename, storedAs, mime, size: bytes.length } }
}
