import { encodeUrlIfNeeded, safeDecodeUrl, validateUrl } from '@platejs/link'
import { NodeApi, type SlateEditor } from 'platejs'
import type { Link } from '../../document.ts'

/** Gives a link another address, and another text where there is one. Answers false for an address it refuses. */
export function updateLink(editor: SlateEditor, link: Link, address: string, text: string): boolean {
  const typed = address.trim()
  // The form shows an address decoded. Left as it was, it need not be one that could be typed.
  const isKept = typed === safeDecodeUrl(link.url)
  const url = isKept ? link.url : encodeUrlIfNeeded(typed)
  const isAccepted = isKept || (!/^[/#].*\s/.test(typed) && validateUrl(editor, url))
  const at = editor.api.findPath(link)
  if (!at || !isAccepted) return false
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
