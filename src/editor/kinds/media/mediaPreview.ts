import type { SlateEditor, TElement } from 'platejs'
import { useSyncExternalStore } from 'react'
import { safeMediaUrl } from '../../../markdown/render/safeUrl.ts'
import { createListeners } from '../../../platform/createListeners.ts'
import { isMedia } from './isMedia.ts'

interface Preview {
  editor: SlateEditor
  /** The picture that was opened. */
  picture: TElement
  /** The addresses of all pictures of the editor. */
  pictures: string[]
  index: number
}

/** One for the page: a picture covers everything else. */
let current: Preview | undefined
const { subscribe, notify } = createListeners()

function setPreview(preview: Preview | undefined) {
  current = preview
  notify()
}

/** Enlarges a picture of an editor. */
export function openPreview(editor: SlateEditor, picture: TElement) {
  const entries = [...editor.api.nodes<TElement>({ at: [], voids: true, match: { type: 'img' } })]
  const shown = entries.flatMap(([element]) => {
    const url = isMedia(element) ? safeMediaUrl(element.url) : undefined
    return url ? [{ element, url }] : []
  })
  const index = shown.findIndex(({ element }) => element === picture)
  if (index >= 0) setPreview({ editor, picture, index, pictures: shown.map(({ url }) => url) })
}

/** Returns the picture that was opened. */
export function closePreview(): TElement | undefined {
  const picture = current?.picture
  setPreview(undefined)
  return picture
}

/** The preview, if it shows pictures of this editor. */
export const useMediaPreview = (editor: SlateEditor): Preview | undefined =>
  useSyncExternalStore(subscribe, () => (current?.editor === editor ? current : undefined))
