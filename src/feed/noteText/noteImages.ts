interface NoteWithImages {
  content?: string
  metadata?: Record<string, unknown> | null
  attachments?: { id?: unknown; path?: string }[]
}

/** The cover image of a note: the chosen one, else the first in its text. */
export function noteCoverImage({ content = '', metadata, attachments = [] }: NoteWithImages): string | null {
  const { coverUrl, coverAttachmentId } = metadata ?? {}
  if (typeof coverUrl === 'string' && coverUrl) return coverUrl
  const chosen = coverAttachmentId
    ? attachments.find(({ id }) => String(id) === String(coverAttachmentId))?.path
    : undefined
  return chosen || (imageUrls(content)[0] ?? null)
}

/** Whether the text of a note already shows an attachment, which is then not listed below it. */
export function isAttachmentReferenced(content: string, { path }: { path?: string }): boolean {
  if (!path) return false
  const file = assetPath(path)
  return imageUrls(content)
    .map(assetPath)
    .some((url) => url === file || isSuffixOf(url, file) || isSuffixOf(file, url))
}

function decode(url: string): string {
  try {
    return decodeURIComponent(url)
  } catch {
    return url
  }
}

/** Strips the origin and the query, which differ between hosts and image sizes. */
const assetPath = (url: string) =>
  decode(url)
    .replace(/[?#][\s\S]*$/, '')
    .replace(/^https?:\/\/[^/]*/i, '')
    .replace(/\/+$/, '')

const isSuffixOf = (suffix: string, url: string) => suffix.length > 8 && url.endsWith(suffix)

const markdownImage = /!\[[^[\]]*\]\(\s*<?([^\s)>]+)/g
const htmlImage = /<img\b[^<>]*?\ssrc\s*=\s*(?:"([^"]*)"|'([^']*)')/gi

/** The URLs of all images in a text: first those in Markdown, then those in HTML. */
export function imageUrls(content: string): string[] {
  const markdown = Array.from(content.matchAll(markdownImage), ([, url]) => url)
  const html = Array.from(content.matchAll(htmlImage), ([, double, single]) => double ?? single)
  return [...markdown, ...html].flatMap((url) => url || [])
}
