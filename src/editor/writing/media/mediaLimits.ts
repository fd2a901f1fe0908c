import { getFileExtension, getFileType } from '../../../stores/files/fileKind.ts'
import type { Media } from '../../document/document.ts'

export type MediaType = Exclude<Media['type'], 'media_embed'>

type Category = 'audio' | 'blob' | 'image' | 'pdf' | 'text' | 'video'

const KB = 1024
const MB = 1024 * KB

/** What may be inserted into a text at once, in the order in which it is checked. */
const limits: Record<Category, { mediaType: MediaType; maxCount: number; maxSize: number }> = {
  audio: { mediaType: 'audio', maxCount: 1, maxSize: 8 * MB },
  blob: { mediaType: 'file', maxCount: 1, maxSize: 8 * MB },
  image: { mediaType: 'img', maxCount: 3, maxSize: 4 * MB },
  pdf: { mediaType: 'file', maxCount: 1, maxSize: 4 * MB },
  text: { mediaType: 'file', maxCount: 1, maxSize: 64 * KB },
  video: { mediaType: 'video', maxCount: 1, maxSize: 16 * MB },
}

const maxFiles = 5

export type Refusal =
  | { code: 'TOO_MANY_FILES'; max: number; category?: Category }
  | { code: 'TOO_LARGE'; name: string; limit: number }

type FileFacts = Pick<File, 'name' | 'type' | 'size'>

export const mediaTypeOf = (file: FileFacts): MediaType => limits[categoryOf(file)].mediaType

/** Why the files can't be inserted together. Undefined if they can. */
export function findRefusal(files: readonly FileFacts[]): Refusal | undefined {
  const groups = Map.groupBy(files, categoryOf)
  for (const [category, { maxCount, maxSize }] of Object.entries(limits)) {
    if (!isCategory(category)) continue
    const group = groups.get(category) ?? []
    if (group.length > maxCount) return { code: 'TOO_MANY_FILES', max: maxCount, category }
    const large = group.find(({ size }) => size > maxSize)
    if (large) return { code: 'TOO_LARGE', name: large.name, limit: maxSize }
  }
  return files.length > maxFiles ? { code: 'TOO_MANY_FILES', max: maxFiles } : undefined
}

const isCategory = (text: string): text is Category => Object.hasOwn(limits, text)

const textExtensions = /^(?:txt|text|log|md|markdown|csv|tsv|html?|css|ics|vcf|vtt)$/i

/** Files of unusual kinds come without a type. */
function categoryOf({ name, type }: FileFacts): Category {
  if (type === 'application/pdf') return 'pdf'
  if (type) {
    const [kind = ''] = type.split('/')
    return kind !== 'pdf' && kind !== 'blob' && isCategory(kind) ? kind : 'blob'
  }
  const extension = getFileExtension(name) ?? ''
  if (/^pdf$/i.test(extension)) return 'pdf'
  if (textExtensions.test(extension)) return 'text'
  const kind = getFileType(type, name)
  return kind === 'other' ? 'blob' : kind
}
