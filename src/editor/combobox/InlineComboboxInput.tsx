import { type ChangeEvent, type KeyboardEvent, useEffect } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { pressedKeys } from '../pressedKeys.ts'
import { showNow } from '../surface/showNow.ts'
import type { CancelReason } from './ComboboxContext.ts'
import { optionsIn } from './InlineCombobox.tsx'
import { useCombobox } from './useCombobox.ts'

/** Keys that end the combobox, by where the caret stands in its field. */
function cancelReason({ key, currentTarget }: KeyboardEvent<HTMLInputElement>): CancelReason | undefined {
  const { selectionStart, selectionEnd, value } = currentTarget
  const isAtStart = selectionStart === 0 && selectionEnd === 0
  const isAtEnd = selectionStart === value.length
  if (key === 'Escape') return 'escape'
  if (key === 'Backspace' && isAtStart) return 'backspace'
  if (key === 'ArrowLeft' && isAtStart) return 'arrowLeft'
  if (key === 'ArrowRight' && isAtEnd) return 'arrowRight'
  return undefined
}

const historyKeys: Record<string, 'undo' | 'redo'> = {
  'mod+z': 'undo',
  'mod+shift+z': 'redo',
  'mod+y': 'redo',
}

interface InlineComboboxInputProps {
  className?: string
  'aria-label'?: string
  /** A character that chooses like Enter. */
  chooseAt?: string
  /** What is typed beyond a text that the field can hold ends the combobox, and goes on in the note. */
  canHold?: (value: string) => boolean
  /** Before the combobox sees the key. */
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => void
}

export function InlineComboboxInput(props: InlineComboboxInputProps) {
  const { className, chooseAt, canHold = () => true, onKeyDown, ...label } = props
  const combobox = useCombobox()
  const { editor, trigger, showTrigger, value, setValue, field, list, listId, active, setActive, cancel } =
    combobox
  useEffect(() => {
    field.current?.focus()
    // The editor may overlook that it lost the focus, and would take the caret back at its next change.
    editor.tf.blur()
  }, [field, editor])

  /** Leaves what was typed as text, and hands the key that had no use here to the note. */
  const writeOn = (write: () => void) => {
    cancel('escape')
    write()
    showNow(editor)
  }

  const change = ({ target: { value: next }, nativeEvent }: ChangeEvent<HTMLInputElement>) => {
    const isComposing = nativeEvent instanceof InputEvent && nativeEvent.isComposing
    if (isComposing || !next.startsWith(value) || canHold(next)) setValue(next)
    else writeOn(() => editor.tf.insertText(next.slice(value.length)))
  }

  const pressKey = (event: KeyboardEvent<HTMLInputElement>) => {
    // While an input method composes, every key is its own.
    if (isForInputMethod(event.nativeEvent)) return
    onKeyDown?.(event)
    if (event.defaultPrevented) return

    const reason = cancelReason(event)
    const history = historyKeys[pressedKeys(event.nativeEvent)]
    if (reason || history) event.preventDefault()
    // The sheet around the editor would close too.
    if (reason === 'escape') event.stopPropagation()
    if (reason) return cancel(reason)
    if (history === 'undo') {
      // What was typed goes by a step of its own, which redo brings back.
      editor.tf.withNewBatch(() => cancel('escape'))
      return editor.undo()
    }
    if (history === 'redo') {
      // As everywhere, whoever has typed has nothing left to redo.
      if (value || editor.history.redos.length === 0) return
      cancel('backspace')
      return editor.redo()
    }
    const options = optionsIn(list.current)
    // Read from the page: `onKeyDown` may just have brought other items.
    const index = options.findIndex((option) => option.ariaSelected === 'true')
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step !== undefined && options.length > 0) {
      event.preventDefault()
      const next = options.at((index + step) % options.length)
      next?.scrollIntoView({ block: 'nearest' })
      setActive(next?.id ?? '')
    } else if (event.key === 'Enter' && options.length === 0) {
      event.preventDefault()
      writeOn(() => (event.shiftKey ? editor.tf.insertSoftBreak() : editor.tf.insertBreak()))
    } else if (event.key === 'Enter' || event.key === chooseAt) {
      event.preventDefault()
      options[index]?.click()
    }
  }

  return (
    // As an editor of its own, the field is left alone by the one around it, which takes back carets out of its text.
    <span className={className} contentEditable={false} data-slate-editor>
      {showTrigger && trigger}
      {/* The field is exactly as wide as the hidden copy of its text. */}
      <span className="combobox-field" data-text={value || '\u200B'}>
        <input
          ref={field}
          role="combobox"
          aria-expanded={active !== ''}
          aria-controls={listId}
          aria-activedescendant={active || undefined}
          {...label}
          size={1}
          autoComplete="off"
          autoCapitalize="off"
          spellCheck={false}
          value={value}
          onChange={change}
          onKeyDown={pressKey}
          onBlur={() => cancel('blur')}
        />
      </span>
    </span>
  )
}
