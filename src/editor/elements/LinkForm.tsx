/*
 * Edits the address and text of one link in local state, and touches the document only when Enter
 * is pressed. `updateLink` then checks the address and applies both values together, and the form
 * closes only if that worked. Escape closes it without a change, as does moving the focus
 * elsewhere.
 */
import { encodeUrlIfNeeded, safeDecodeUrl, validateUrl } from '@platejs/link'
import { NodeApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { type FocusEvent, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { Link } from '../document/document.ts'
import { focusNow } from '../surface/renderNow.tsx'

interface LinkFormProps {
  editor: PlateEditor
  link: Link
  /** Called when the form is done or has lost the focus. */
  onClose: () => void
}

export function LinkForm({ editor, link, onClose }: LinkFormProps) {
  const { t } = useTranslation()
  const shown = NodeApi.string(link)
  const [url, setUrl] = useState(() => safeDecodeUrl(link.url))
  // A link that shows its bare address starts with an empty text field. `updateLink` falls back to
  // the address for empty text, so the visible text follows when the address is changed.
  const [text, setText] = useState(shown === link.url ? '' : shown)
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => field.current?.focus(), [])

  const close = () => {
    onClose()
    focusNow(editor)
  }
  const handleKeyDown = (event: KeyboardEvent) => {
    // Enter and Escape that belong to an input method are left to it, or confirming a composed
    // word would submit the form.
    if (isForInputMethod(event.nativeEvent) || !['Enter', 'Escape'].includes(event.key)) return
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Escape' || updateLink(editor, link, url, text)) close()
  }
  const handleBlur = ({ currentTarget, relatedTarget }: FocusEvent) => {
    // Blur bubbles up from both fields, so moving from one to the other must not close the form.
    // If nothing receives the focus, `relatedTarget` is null, `contains` gives false and the form
    // closes.
    if (!currentTarget.contains(relatedTarget)) onClose()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the fields inside
    <div className="link-form" onKeyDown={handleKeyDown} onBlur={handleBlur}>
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

/** Changes the address and the text of a link. Returns false if the address is invalid. */
function updateLink(editor: SlateEditor, link: Link, address: string, text: string): boolean {
  const typed = address.trim()
  // An unchanged address is valid even if it could not be typed, such as a relative one. The form shows it decoded.
  const isUnchanged = typed === safeDecodeUrl(link.url)
  const url = isUnchanged ? link.url : encodeUrlIfNeeded(typed)
  // A typed address that begins with "/" or "#" and has a space later on is refused: "/my notes"
  // fails before `validateUrl` is asked.
  const isValid = isUnchanged || (!/^[/#].*\s/.test(typed) && validateUrl(editor, url))
  // The link is looked up as a node, not by a remembered path, so edits elsewhere cannot misdirect
  // the change. If it is no longer found, nothing is changed.
  const at = editor.api.findPath(link)
  if (!at || !isValid) return false
  const shown = text || url
  editor.tf.withoutNormalizing(() => {
    editor.tf.setNodes({ url }, { at })
    // Replacing the children leaves a single text with the marks of the first one. An unchanged
    // text is skipped, so a link with several differently formatted parts keeps them when only its
    // address changes.
    if (shown !== NodeApi.string(link)) {
      editor.tf.replaceNodes({ ...link.children[0], text: shown }, { at, children: true })
    }
    editor.tf.select(at, { edge: 'end' })
  })
  return true
}
