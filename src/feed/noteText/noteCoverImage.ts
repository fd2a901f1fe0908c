import { imageUrls } from './imageUrls.ts'

interface NoteWithPictures {
  content?: string
  metadata?: Record<string, unknown> | null
  attachments?: { id?: unknown; path?: string }[]
}

/** The picture that stands for a note: the chosen one, else the first one in its text. */
export function noteCoverImage({
  content = '',
  metadata,
  attachments = [],
}: NoteWithPictures): string | null {
  const { coverUrl, coverAttachmentId } = metadata ?? {}
  if (typeof coverUrl === 'string' && coverUrl) return coverUrl
  const chosen = coverAttachmentId
    ? attachments.find(({ id }) => String(id) === String(coverAttachmentId))?.path
    : undefined
  return chosen || (imageUrls(content)[0] ?? null)
}
