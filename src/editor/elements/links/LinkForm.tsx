/*
 * Edits the address and the text of an existing link in two fields. What is typed stays in local
 * state and reaches the document only when Enter hands it to updateLink; Escape, or focus moving
 * out of the form, drops it. A refused address leaves the form open with the input intact.
 */
import { encodeUrlIfNeeded, safeDecodeUrl, validateUrl } from '@platejs/link'
import { NodeApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { type FocusEvent, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { Link } from '../../document.ts'
import { focusNow } from '../../surface/showNow.ts'

interface LinkFormProps {
  editor: PlateEditor
  link: Link
  /** The form is done with, and the editor has the focus again. */
  onClose: () => void
}

export function LinkForm({ editor, link, onClose }: LinkFormProps) {
  const { t } = useTranslation()
  const shown = NodeApi.string(link)
  const [url, setUrl] = useState(() => safeDecodeUrl(link.url))
  // A link that shows its own address starts with an empty text field, and updateLink reads an
  // empty text as "show the address". So the text follows when the address alone is changed.
  const [text, setText] = useState(shown === link.url ? '' : shown)
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => field.current?.focus(), [])

  const close = () => {
    onClose()
    focusNow(editor)
  }
  const pressKey = (event: KeyboardEvent) => {
    if (isForInputMethod(event.nativeEvent) || !['Enter', 'Escape'].includes(event.key)) return
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Escape' || updateLink(editor, link, url, text)) close()
  }
  // Going from one field to the other keeps the form open, because relatedTarget is still inside
  // it. Focus that goes elsewhere closes the form without being pulled back into the editor,
  // unlike close.
  const leave = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!currentTarget.contains(relatedTarget)) onClose()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the fields inside
    <div className="link-form" onKeyDown={pressKey} onBlur={leave}>
      <label>
        <IconlyFlatIcon name="link" width={16} />
        <input
          ref={field}
          type="url"
          inputMode="url"
          autoComplete="off"
          placeholder={t('paste-link')}
          aria-label={t('paste-link')}
          value={url}
          onChange={(event) => setUrl(event.target.value)}
        />
      </label>
      <label>
        <IconlyFlatIcon name="edit" width={16} />
        <input
          autoComplete="off"
          placeholder={t('text-to-display')}
          aria-label={t('text-to-display')}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
      </label>
    </div>
  )
}

/** Gives a link another address, and another text where there is one. Answers false for an address it refuses. */
function updateLink(editor: SlateEditor, link: Link, address: string, text: string): boolean {
  const typed = address.trim()
  // The form shows an address decoded. Left as it was, it need not be one that could be typed.
  const isKept = typed === safeDecodeUrl(link.url)
  const url = isKept ? link.url : encodeUrlIfNeeded(typed)
  // An address kept as it was skips both checks. A new one that begins with "/" or "#" may hold no
  // whitespace: "/my page" is refused, while "/my-page" goes on to validateUrl. The test reads the
  // typed form, since encoding could already have hidden the space.
  const isAccepted = isKept || (!/^[/#].*\s/.test(typed) && validateUrl(editor, url))
  const at = editor.api.findPath(link)
  if (!at || !isAccepted) return false
  const shown = text || url
  editor.tf.withoutNormalizing(() => {
    editor.tf.setNodes({ url }, { at })
    // Replacing the children leaves a single text node with the marks of the first one. A link
    // with mixed formatting therefore keeps it only while its text stays the same.
    if (shown !== NodeApi.string(link)) {
      editor.tf.replaceNodes({ ...link.children[0], text: shown }, { at, children: true })
    }
    editor.tf.select(at, { edge: 'end' })
  })
  return true
}
