import { type FocusEvent, type KeyboardEvent, useCallback, useRef } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'

interface InlineRenameInputProps {
  initialName: string
  /** Called with a changed, non-empty name. */
  onSubmit: (name: string) => void
  onCancel: () => void
}

/** Inline name field. Submits on Enter and blur. */
export function InlineRenameInput({ initialName, onSubmit, onCancel }: InlineRenameInputProps) {
  const { t } = useTranslation()
  // Removing the field blurs it, which must not submit again.
  const isFinished = useRef(false)

  const focus = useCallback((input: HTMLInputElement | null) => {
    if (!input) return
    input.focus()
    const dot = input.value.lastIndexOf('.')
    input.setSelectionRange(0, dot > 0 ? dot : input.value.length)
  }, [])

  const finish = (run: () => void) => {
    if (isFinished.current) return
    isFinished.current = true
    run()
  }
  function onBlur({ currentTarget }: FocusEvent<HTMLInputElement>) {
    // People who look something up in another window come back to it.
    if (currentTarget !== document.activeElement) submit(currentTarget.value)
  }
  const submit = (text: string) =>
    finish(() => {
      const name = text.trim()
      if (name && name !== initialName) onSubmit(name)
      else onCancel()
    })
  function onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
    if (isForInputMethod(event.nativeEvent)) return
    const input = event.currentTarget
    if (event.key === 'Enter') submit(input.value)
    else if (event.key === 'Escape') finish(onCancel)
    else return
    event.preventDefault()
    // The arrow keys continue from the file.
    input.closest<HTMLElement>('[data-finder-item]')?.focus()
  }

  return (
    <input
      ref={focus}
      data-marquee-ignore
      className="finder-rename"
      aria-label={t('rename')}
      defaultValue={initialName}
      spellCheck={false}
      autoComplete="off"
      onKeyDown={onKeyDown}
      onBlur={onBlur}
      onClick={stopPropagation}
      onDoubleClick={stopPropagation}
      onPointerDown={stopPropagation}
      onContextMenu={stopPropagation}
    />
  )
}
