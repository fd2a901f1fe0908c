import { encodeUrlIfNeeded, safeDecodeUrl, validateUrl } from '@platejs/link'
import { NodeApi, type SlateEditor, type TRange } from 'platejs'
import type { Link } from '../../document/document.ts'
import { moveCaretBehindVoid } from '../../surface/caret/moveCaretBehindVoid.ts'
import { leaveLink, wrapInLink } from '../../writing/rules/wrapInLink.ts'

/** As in "www.example.org/notes". */
const addressWithoutScheme = /^(?:[\p{L}\p{N}-]+\.)+\p{L}{2,}(?![^/?#:])/u

export const withScheme = (typed: string) => (addressWithoutScheme.test(typed) ? `https://${typed}` : typed)

/** The address to store for a typed one, or nothing if it is invalid. */
function addressOf(editor: SlateEditor, typed: string): string | undefined {
  const url = encodeUrlIfNeeded(withScheme(typed))
  return !/^[/#].*\s/.test(typed) && validateUrl(editor, url) ? url : undefined
}

/** Changes the address and the text of a link. Returns false if the address is invalid. */
export function updateLink(editor: SlateEditor, link: Link, address: string, text: string): boolean {
  const typed = address.trim()
  // An unchanged address is valid even if it could not be typed, such as a relative one. The form shows it decoded.
  const url = typed === safeDecodeUrl(link.url) ? link.url : addressOf(editor, typed)
  const at = editor.api.findPath(link)
  if (!at || url === undefined) return false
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

/** Inserts a link in the place of a range, whose content stays as it is unless its text was changed. */
export function insertLink(editor: SlateEditor, at: TRange, address: string, text: string): boolean {
  const url = addressOf(editor, address.trim())
  if (url === undefined) return false
  editor.tf.withoutNormalizing(() => {
    editor.tf.select(at)
    if (!text || text !== editor.api.string(at)) {
      moveCaretBehindVoid(editor)
      const start = editor.selection && editor.api.start(editor.selection)
      editor.tf.insertText(text || url)
      const end = editor.selection?.focus
      if (start && end) wrapInLink(editor, url, { anchor: start, focus: end })
    } else {
      wrapInLink(editor, url, at)
      editor.tf.collapse({ edge: 'end' })
      leaveLink(editor)
    }
  })
  return true
}
