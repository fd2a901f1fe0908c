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

/** Whether the text of a note already shows an attachment, which is then not listed below it. A link to it does not. */
export function isAttachmentReferenced(content: string, { path }: { path?: string }): boolean {
  if (!path) return false
  const file = assetPath(path)
  return shownFiles(content).some((url) => url === file || isSuffixOf(url, file) || isSuffixOf(file, url))
}

let lastText = { content: '', files: [] as string[] }

/** Cached for the last text: a note with hundreds of pictures would be read once for each of them. */
function shownFiles(content: string): string[] {
  if (content !== lastText.content) {
    const files = [...imageUrls(content), ...sourcesOf(content, htmlFile)].map(assetPath)
    lastText = { content, files }
  }
  return lastText.files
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

const markdownImage = /!\[(?:[^[\]\\]|\\.|\[[^[\]]*\])*\]\(\s*<?([^\s)>]+)/g
const source = /\b[^<>]*?\ssrc\s*=\s*(?:"([^"]*)"|'([^']*)')/.source
const htmlImage = new RegExp(`<img${source}`, 'gi')
const htmlFile = new RegExp(`<(?:file|video|audio|excalidraw)${source}`, 'gi')

/** The URLs of all images in a text: first those in Markdown, then those in HTML. */
export function imageUrls(content: string): string[] {
  const markdown = Array.from(content.matchAll(markdownImage), ([, url]) => url || [])
  return [...markdown.flat(), ...sourcesOf(content, htmlImage)]
}

const sourcesOf = (content: string, tag: RegExp) =>
  Array.from(content.matchAll(tag), ([, double, single]) => (double ?? single) || []).flat()
