import { ElementApi, TextApi } from 'platejs'

/** The text of a caption. The editor stores it as nodes; in Markdown written by hand it can be any value. */
export function captionText(caption: unknown): string {
  if (Array.isArray(caption)) return caption.map(captionText).join('')
  if (TextApi.isText(caption)) return caption.text
  if (ElementApi.isElement(caption)) return captionText(caption.children)
  return typeof caption === 'string' || typeof caption === 'number' ? String(caption) : ''
}
