import type { PlateEditor } from 'platejs/react'
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useOverlayBack } from '../../../ui/controls/back/useOverlayBack.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { focusNow } from '../../surface/renderNow.tsx'

interface LinkFormProps {
  editor: PlateEditor
  /** The decoded address. */
  address: string
  /** Empty if the link shows its address. */
  text: string
  /** Returns false if the address is invalid. */
  onSubmit: (address: string, text: string) => boolean
  /** Called when the form is done, or the user goes on elsewhere on the page. */
  onClose: () => void
}

/** The address and the text of a link. */
export function LinkForm({ editor, onSubmit, onClose, ...link }: LinkFormProps) {
  const { t } = useTranslation()
  const [address, setAddress] = useState(link.address)
  const [text, setText] = useState(link.text)
  const form = useRef<HTMLDivElement>(null)
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => field.current?.focus(), [])

  const closeOutside = useEffectEvent(({ target }: Event) => {
    if (target instanceof Node && !form.current?.contains(target)) onClose()
  })
  useEffect(() => {
    // Not when the form loses the focus: an App may have taken it for a moment, or the user copies the address elsewhere.
    // And not at `mousedown`, before the focus has moved: a dialog around the text would take it.
    const types = ['click', 'focusin']
    const listen = (event: Event) => closeOutside(event)
    for (const type of types) document.addEventListener(type, listen, true)
    return () => {
      for (const type of types) document.removeEventListener(type, listen, true)
    }
  }, [])

  const leave = () => {
    onClose()
    focusNow(editor)
  }
  useOverlayBack(true, leave)
  const handleKeyDown = (event: KeyboardEvent) => {
    if (isForInputMethod(event.nativeEvent) || !['Enter', 'Escape'].includes(event.key)) return
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Enter' && !onSubmit(address, text)) return
    leave()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the fields inside
    <div ref={form} className="link-form" onKeyDown={handleKeyDown}>
      <label>
        <IconlyFlatIcon name="link" width={16} />
        <input
          ref={field}
          type="url"
          inputMode="url"
          autoComplete="off"
          placeholder={t('paste-link')}
          aria-label={t('paste-link')}
          value={address}
          onChange={(event) => setAddress(event.target.value)}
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
