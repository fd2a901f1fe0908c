import type { Path } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { type ChangeEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import type { Equation, InlineEquation } from '../../document.ts'
import { focusNow } from '../../surface/showNow.ts'

interface EquationInput {
  editor: PlateEditor
  element: Equation | InlineEquation
  isInline: boolean
  /** Where the formula stands: writing it puts a new element into that place. */
  onClose: (path?: Path) => void
}

/** The text area in which a formula is written. Each change reaches the note at once. */
export function useEquationInput({ editor, element, isInline, onClose }: EquationInput) {
  const ref = useRef<HTMLTextAreaElement>(null)
  const [value, setValue] = useState(element.texExpression)
  const [remembered] = useState(element.texExpression)

  useLayoutEffect(() => {
    // At once, or the first letters of a quick writer go elsewhere. The panel takes its place later: scrolling to where it
    // is now would move the page.
    ref.current?.focus({ preventScroll: true })
    ref.current?.select()
    // The editor may overlook that it lost the focus, and would take the caret back at the first letter.
    editor.tf.blur()
  }, [editor])

  const write = (texExpression: string) => {
    setValue(texExpression)
    const change = () => editor.tf.setNodes({ texExpression }, { at: element })
    if (isInline) editor.tf.withMerging(change)
    else change()
  }

  const onSubmit = () => onClose(editor.api.findPath(element))
  /** Keys of the whole form, wherever in it the focus is. */
  const onFormKeyDown = (event: KeyboardEvent) => {
    // The note around the form would take it, and indent the line of the formula.
    if (event.key === 'Tab') event.stopPropagation()
    if (event.key !== 'Escape' || isForInputMethod(event.nativeEvent)) return
    event.preventDefault()
    event.stopPropagation()
    const path = editor.api.findPath(element)
    if (isInline) write(remembered)
    onClose(path)
  }
  const leave = (step: { previous: true } | { next: true }) => {
    editor.tf.select(element, step)
    focusNow(editor)
  }

  const onKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    const { key, nativeEvent, shiftKey, altKey, ctrlKey, metaKey, currentTarget } = event
    if (isForInputMethod(nativeEvent) || shiftKey || altKey || ctrlKey || metaKey) return
    const isCaretAt = (place: number) =>
      currentTarget.selectionStart === place && currentTarget.selectionEnd === place
    const actions: Record<string, (() => void) | false> = {
      Enter: onSubmit,
      ArrowLeft: isInline && isCaretAt(0) && (() => leave({ previous: true })),
      ArrowRight: isInline && isCaretAt(value.length) && (() => leave({ next: true })),
    }
    const action = actions[key]
    if (!action) return
    event.preventDefault()
    event.stopPropagation()
    action()
  }

  const onChange = (event: ChangeEvent<HTMLTextAreaElement>) => write(event.target.value)
  return { props: { value, onChange, onKeyDown }, ref, onSubmit, onFormKeyDown }
}
