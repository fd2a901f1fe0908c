import { type Ref, useImperativeHandle, useRef } from 'react'
import { newNoteDraft } from '../../editor/composer/drafts/newNoteDraft.ts'

export interface Keyboard {
  /** Works in somebody's press alone. */
  open: () => void
}

/**
 * Opens a phone's keyboard before there is an editor, and puts what is typed until then into the draft. It has the focus
 * only once: a dialog that closes would give it back, and the keyboard would rise again.
 */
export function FirstLetters({ ref }: { ref: Ref<Keyboard> }) {
  const field = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => ({
    open() {
      if (!field.current) return
      field.current.disabled = false
      field.current.focus({ preventScroll: true })
    },
  }))
  return (
    <input
      ref={field}
      className="first-letters"
      tabIndex={-1}
      aria-hidden="true"
      onInput={({ currentTarget }) => {
        newNoteDraft.keep(newNoteDraft.read() + currentTarget.value)
        currentTarget.value = ''
      }}
      onBlur={({ currentTarget }) => {
        currentTarget.disabled = true
      }}
    />
  )
}
