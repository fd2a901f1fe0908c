import { reaction } from 'mobx'
import { type FocusEvent, type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import type { AiStore } from '../../stores/ai/AiStore.ts'

/** The field in which people write. It may have just gone, and `document.activeElement` forgets it once it is hidden. */
let focused: HTMLTextAreaElement | undefined

/** Lets people write on in the composer where they are, also after a phone was turned, which gets another field. */
export function useKeptCaret(ref: RefObject<HTMLTextAreaElement | null>, store: AiStore) {
  useLayoutEffect(() => {
    const field = ref.current
    if (field && focused?.isConnected === false) {
      const { selectionStart, selectionEnd } = focused
      field.focus()
      field.setSelectionRange(selectionStart, selectionEnd)
    }
    return () => {
      // Not for those who come back to the page later.
      setTimeout(() => {
        if (focused === field) focused = undefined
      })
    }
  }, [ref])

  const hasWritten = useRef(false)

  // Text that comes while people write, such as heard speech, would move the caret to its end.
  useEffect(
    () =>
      reaction(
        () => store.input,
        (text, before) => {
          const field = ref.current
          const isTyped = field?.value === text
          if (!field || isTyped || document.activeElement !== field) return
          const waitsAtEnd = !hasWritten.current && field.selectionStart === field.value.length
          if (waitsAtEnd) return
          const added = text.startsWith(before) ? 0 : text.length - before.length
          const [start, end] = [field.selectionStart + added, field.selectionEnd + added]
          field.value = text
          field.setSelectionRange(Math.max(0, start), Math.max(0, end))
        },
      ),
    [ref, store],
  )

  return {
    onFocus({ target }: FocusEvent<HTMLTextAreaElement>) {
      focused = target
      hasWritten.current = false
    },
    onInput() {
      hasWritten.current = true
    },
    onBlur() {
      focused = undefined
    },
  }
}
