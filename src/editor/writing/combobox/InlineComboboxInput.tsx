import { type ChangeEvent, type KeyboardEvent, useEffect } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { letterDirection } from '../../../texts/ownDirection.ts'
import { isInTable } from '../../document/isInTable.ts'
import { countEscape } from '../../surface/keyboard/escapedAt.ts'
import { keyCombination } from '../../surface/keyboard/keyCombination.ts'
import { renderNow } from '../../surface/renderNow.tsx'
import { type CancelReason, useCombobox } from './ComboboxContext.ts'
import { optionsIn } from './InlineCombobox.tsx'

interface InlineComboboxInputProps {
  className?: string
  'aria-label'?: string
  /** A character that chooses the active item, like Enter. */
  chooseAt?: string
  /** Text for which this returns false closes the combobox and is typed into the note. */
  accepts?: (value: string) => boolean
  /** Called with each new text, when no input method is composing it. Returns whether it has closed the combobox. */
  complete?: (value: string) => boolean
  /** Whether Enter also breaks the line behind this text, unless people have moved on to another item. */
  endsLine?: (value: string) => boolean
  /** Called before the combobox handles the key. */
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => void
}

export function InlineComboboxInput(props: InlineComboboxInputProps) {
  const { className, chooseAt, accepts = () => true, complete, endsLine, onKeyDown, ...label } = props
  const combobox = useCombobox()
  const { editor, trigger, showTrigger, value, setValue, cancel } = combobox
  const { inputRef, listRef, listId, activeId, setActiveId } = combobox
  useEffect(() => inputRef.current?.focus(), [inputRef])

  /** Closes the combobox, keeps its text and applies the key to the note. */
  const continueInNote = (write: () => void) => {
    cancel('escape')
    write()
    renderNow(editor)
  }

  /** Returns whether the text has closed the combobox. */
  const settle = (next: string): boolean => {
    if (complete?.(next)) return true
    if (!next.startsWith(value) || accepts(next)) return false
    continueInNote(() => editor.tf.insertText(next.slice(value.length)))
    return true
  }

  const handleChange = ({ target: { value: next }, nativeEvent }: ChangeEvent<HTMLInputElement>) => {
    const isComposing = nativeEvent instanceof InputEvent && nativeEvent.isComposing
    if (isComposing || !settle(next)) setValue(next)
  }

  const handleKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    if (isForInputMethod(event.nativeEvent)) return
    onKeyDown?.(event)
    if (event.defaultPrevented) return

    const reason = cancelReason(event)
    const history = historyKeys[keyCombination(event.nativeEvent)]
    if (reason || history) event.preventDefault()
    if (reason) cancel(reason)
    if (reason === 'escape') {
      // It would close the surrounding sheet too.
      event.stopPropagation()
      countEscape(editor)
    }
    if (reason) return
    if (history === 'undo') {
      // Undoes the typed text as a step of its own, so that redo can restore it.
      editor.tf.withNewBatch(() => cancel('escape'))
      return editor.undo()
    }
    if (history === 'redo') {
      // Typing clears the redo history.
      if (value || editor.history.redos.length === 0) return
      cancel('backspace')
      return editor.redo()
    }
    const options = optionsIn(listRef.current)
    // Read from the DOM, since `onKeyDown` may just have rendered other items.
    const index = options.findIndex((option) => option.ariaSelected === 'true')
    const breakLine = () => (event.shiftKey ? editor.tf.insertSoftBreak() : editor.tf.insertBreak())
    /** In a table, Tab also leads to the next cell: what people type then would stand behind the tag. */
    const leaveCell = () => {
      if (event.key !== 'Tab' || !isInTable(editor)) return
      editor.tf.tab({ reverse: event.shiftKey })
      renderNow(editor)
    }
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step !== undefined && options.length > 0) {
      event.preventDefault()
      const next = options.at((index + step) % options.length)
      next?.scrollIntoView({ block: 'nearest' })
      setActiveId(next?.id ?? '')
    } else if (event.key === 'Enter' && options.length === 0) {
      event.preventDefault()
      continueInNote(breakLine)
    } else if (event.key === 'Tab' && (event.shiftKey || options.length === 0)) {
      event.preventDefault()
      cancel('escape')
      leaveCell()
    } else if (['Enter', 'Tab', chooseAt].includes(event.key)) {
      event.preventDefault()
      options[index]?.click()
      leaveCell()
      if (event.key !== 'Enter' || index !== 0 || !endsLine?.(value)) return
      breakLine()
      renderNow(editor)
    }
  }

  return (
    // With `data-slate-editor`, the framework takes this for another editor. Otherwise it would move the caret out of it.
    <span className={className} contentEditable={false} data-slate-editor>
      {showTrigger && trigger}
      {/* CSS gives the input the width of a hidden copy of its text. */}
      <span className="combobox-field" data-text={value || '\u200B'}>
        <input
          ref={inputRef}
          role="combobox"
          aria-expanded={activeId !== ''}
          aria-controls={listId}
          aria-activedescendant={activeId || undefined}
          {...label}
          size={1}
          autoComplete="off"
          autoCapitalize="off"
          spellCheck={false}
          value={value}
          onChange={handleChange}
          onCompositionEnd={({ currentTarget }) => settle(currentTarget.value)}
          onKeyDown={handleKeyDown}
          // If only the window has lost the focus, people come back and type on.
          onBlur={({ currentTarget }) => currentTarget !== document.activeElement && cancel('blur')}
        />
      </span>
    </span>
  )
}

/** The keys that close the combobox, which depend on the caret's position in the input. */
function cancelReason({ key, currentTarget }: KeyboardEvent<HTMLInputElement>): CancelReason | undefined {
  const { selectionStart, selectionEnd, value } = currentTarget
  const isAtStart = selectionStart === 0 && selectionEnd === 0
  const isAtEnd = selectionStart === value.length
  if (key === 'Escape') return 'escape'
  if (key === 'Backspace' && isAtStart) return 'backspace'
  const isRightToLeft = (letterDirection(value) ?? getComputedStyle(currentTarget).direction) === 'rtl'
  if (key === (isRightToLeft ? 'ArrowRight' : 'ArrowLeft') && isAtStart) return 'arrowLeft'
  if (key === (isRightToLeft ? 'ArrowLeft' : 'ArrowRight') && isAtEnd) return 'arrowRight'
  return undefined
}

const historyKeys: Record<string, 'undo' | 'redo'> = {
  'mod+z': 'undo',
  'mod+shift+z': 'redo',
  'mod+y': 'redo',
}
