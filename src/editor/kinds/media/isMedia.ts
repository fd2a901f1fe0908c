import type { TElement } from 'platejs'
import type { Media } from '../../document/document.ts'

const mediaTypes = ['img', 'video', 'audio', 'file', 'media_embed']

/** Whether an element is a file or an embedded player with its address. */
export const isMedia = (element: TElement): element is Media =>
  mediaTypes.includes(element.type) && typeof element.url === 'string'
