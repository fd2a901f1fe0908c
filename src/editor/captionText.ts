import { ElementApi, TextApi } from 'platejs'

/** What a caption says. The editor's own are lists of nodes; one that somebody wrote by hand may be anything. */
export function captionText(caption: unknown): string {
  if (Array.isArray(caption)) return caption.map(captionText).join('')
  if (TextApi.isText(caption)) return caption.text
  if (ElementApi.isElement(caption)) return captionText(caption.children)
  return typeof caption === 'string' || typeof caption === 'number' ? String(caption) : ''
}
