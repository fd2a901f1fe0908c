import type { PlateEditor } from 'platejs/react'
import { type ChangeEvent, type KeyboardEvent, useEffect, useRef } from 'react'
import type { Equation, InlineEquation } from '../../editor/document.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'

interface EquationInput {
  editor: PlateEditor
  element: Equation | InlineEquation
  isInline: boolean
  open: boolean
  onClose: () => void
}

/** The text area in which a formula is written. Each change reaches the note at once. */
export function useEquationInput({ editor, element, isInline, open, onClose }: EquationInput) {
  const ref = useRef<HTMLTextAreaElement>(null)
  const remembered = useRef(element.texExpression)
  const latest = useRef(element)
  latest.current = element

  useEffect(() => {
    if (!open) return
    remembered.current = latest.current.texExpression
    const timer = window.setTimeout(() => {
      ref.current?.focus()
      ref.current?.select()
    })
    return () => window.clearTimeout(timer)
  }, [open])

  const write = (texExpression: string) => {
    const change = () => editor.tf.setNodes({ texExpression }, { at: element })
    if (isInline) editor.tf.withMerging(change)
    else change()
  }

  const onDismiss = () => {
    if (isInline) write(remembered.current)
    onClose()
  }

  const leave = (step: { previous: true } | { next: true }) =>
    editor.tf.select(element, { ...step, focus: true })

  const onKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    // While an input method composes, these keys are its own.
    if (
      isForInputMethod(event.nativeEvent) ||
      event.shiftKey ||
      event.altKey ||
      event.ctrlKey ||
      event.metaKey
    )
      return
    const { selectionStart, selectionEnd, value } = event.currentTarget
    const isCaretAt = (place: number) => selectionStart === place && selectionEnd === place
    const actions: Record<string, (() => void) | false> = {
      Enter: onClose,
      Escape: onDismiss,
      ArrowLeft: isInline && isCaretAt(0) && (() => leave({ previous: true })),
      ArrowRight: isInline && isCaretAt(value.length) && (() => leave({ next: true })),
    }
    const action = actions[event.key]
    if (!action) return
    event.preventDefault()
    event.stopPropagation()
    action()
  }

  const onChange = (event: ChangeEvent<HTMLTextAreaElement>) => write(event.target.value)
  return { props: { value: element.texExpression, onChange, onKeyDown }, ref, onSubmit: onClose, onDismiss }
}
