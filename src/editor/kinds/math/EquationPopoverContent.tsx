import type { Path } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import {
  type ChangeEvent,
  type KeyboardEvent,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { mediaQuery, touchScreen } from '../../../platform/useMediaQuery.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { PopoverContent } from '../../../ui/controls/floating/Popover.tsx'
import type { Equation, InlineEquation } from '../../document/document.ts'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { emptyParagraphAfter } from '../../surface/caret/moveCaretBehindVoid.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { writeInField } from '../../surface/writeInField.ts'
import { focusBlockSelection, selectionField } from '../../tools/blocks/focusBlockSelection.ts'

interface EquationPopoverContentProps
  extends Pick<ElementProps<Equation | InlineEquation>, 'editor' | 'element'> {
  isInline: boolean
  setOpen: (open: boolean) => void
  placeholder: string
  /** The formula being edited. */
  anchor: RefObject<HTMLElement | null>
}

/** The form of a formula, to be rendered inside a `Popover`. */
export function EquationPopoverContent({ anchor, ...form }: EquationPopoverContentProps) {
  return (
    <PopoverContent
      anchor={anchor}
      aria-label={useTranslation().t('equation')}
      initialFocus={false}
      finalFocus={false}
      className="p-0"
    >
      <EquationForm {...form} />
    </PopoverContent>
  )
}

/** Mounted while the popover is open, so that its state holds the formula from before the edit. */
function EquationForm(props: Omit<EquationPopoverContentProps, 'anchor'>) {
  const { editor, element, isInline, setOpen, placeholder } = props
  const { t } = useTranslation()
  const close = (path?: Path) => {
    setOpen(false)
    const formula = path && !isInline && editor.api.node(path)?.[0]
    if (formula && selectionField(editor)) {
      selectBlocks(editor, [String(formula.id)])
      return focusBlockSelection(editor)
    }
    // Put the caret behind the formula.
    const paragraph = path && !isInline && emptyParagraphAfter(editor, path)
    if (path) editor.tf.select(paragraph || path, { next: isInline })
    focusNow(editor)
  }
  const input = useEquationInput({ editor, element, isInline, onClose: close })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys bubble from the textarea and the button inside
    <div className="equation-form" tabIndex={-1} onKeyDown={input.onFormKeyDown}>
      <textarea
        {...input.props}
        ref={input.ref}
        placeholder={placeholder}
        aria-label="TeX"
        autoComplete="off"
        autoCapitalize="off"
        spellCheck={false}
      />
      <Button variant="primary" size="sm" onClick={input.onSubmit}>
        {t('done')}
        <kbd>↵</kbd>
      </Button>
    </div>
  )
}

const isTouch = mediaQuery(touchScreen)

interface EquationInput {
  editor: PlateEditor
  element: Equation | InlineEquation
  isInline: boolean
  /** Receives the path of the formula, since each edit replaces the element. */
  onClose: (path?: Path) => void
}

/** The state and the keys of a formula's textarea. Each change is applied to the note at once. */
export function useEquationInput({ editor, element, isInline, onClose }: EquationInput) {
  const ref = useRef<HTMLTextAreaElement>(null)
  const [value, setValue] = useState(element.texExpression)
  const [original] = useState(element.texExpression)

  useLayoutEffect(() => {
    // Synchronously, so that the next typed letters arrive here. The popover is not positioned yet, and scrolling to it
    // would move the page.
    ref.current?.focus({ preventScroll: true })
    // By finger, people rarely notice the selection, and the first letter would replace the formula.
    if (isTouch.matches()) ref.current?.setSelectionRange(original.length, original.length)
    else ref.current?.select()
    // The framework may miss this blur, and would take the focus back at the first letter.
    editor.tf.blur()
  }, [editor, original])

  const write = (texExpression: string) => {
    setValue(texExpression)
    const change = () => writeInField(editor, element, { texExpression })
    // A new formula in a line is one step of undo with its text.
    if (isInline && !original) editor.tf.withMerging(change)
    else change()
  }

  const onSubmit = () => onClose(editor.api.findPath(element))
  /** Handles keys anywhere in the form. */
  const onFormKeyDown = (event: KeyboardEvent) => {
    // React bubbles it to the editor, which would indent the formula's block.
    if (event.key === 'Tab') event.stopPropagation()
    if (event.key !== 'Escape' || isForInputMethod(event.nativeEvent)) return
    event.preventDefault()
    event.stopPropagation()
    const path = editor.api.findPath(element)
    if (isInline) write(original)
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
    // A formula always runs to the right, but in Arabic the text goes on at its left.
    const isInArabic = editor.api.toDOMNode(element)?.matches(':dir(rtl)')
    const leaveLeft = () => leave(isInArabic ? { next: true } : { previous: true })
    const leaveRight = () => leave(isInArabic ? { previous: true } : { next: true })
    const actions: Record<string, (() => void) | false> = {
      Enter: onSubmit,
      ArrowLeft: isInline && isCaretAt(0) && leaveLeft,
      ArrowRight: isInline && isCaretAt(value.length) && leaveRight,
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
