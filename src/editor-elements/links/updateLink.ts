import { encodeUrlIfNeeded, validateUrl } from '@platejs/link'
import { NodeApi, type SlateEditor } from 'platejs'
import type { Link } from '../../editor/document.ts'

/** Gives a link another address, and another text where there is one. Answers false for an address it refuses. */
export function updateLink(editor: SlateEditor, link: Link, address: string, text: string): boolean {
  const url = encodeUrlIfNeeded(address.trim())
  const at = editor.api.findPath(link)
  if (!at || !validateUrl(editor, url)) return false
  const shown = text || url
  editor.tf.withoutNormalizing(() => {
    editor.tf.setNodes({ url }, { at })
    if (shown !== NodeApi.string(link)) {
      editor.tf.replaceNodes({ ...link.children[0], text: shown }, { at, children: true })
    }
    editor.tf.select(at, { edge: 'end' })
  })
  return true
}
