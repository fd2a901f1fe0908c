import './drawingElements.css'
import { type PlateEditor, useReadOnly } from 'platejs/react'
import { type KeyboardEvent, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { MarkdownErrorBoundary } from '../../../markdown/elements/sourceFallbacks.tsx'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { onDemand } from '../../../ui/onDemand.tsx'
import { useDebouncedValue } from '../../../ui/useDebouncedValue.ts'
import type { CodeDrawing } from '../../document/document.ts'
import { leaveField } from '../../surface/caret/leaveField.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { FieldInText } from '../../surface/FieldInText.tsx'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { useSelectedKey } from '../../surface/useSelectedKey.ts'
import { writeInField } from '../../surface/writeInField.ts'

const Diagram = onDemand(async () => (await import('./Diagram.tsx')).Diagram)

/** Milliseconds without typing until the diagram is drawn again. */
const drawingDelay = 400

/** A diagram beside its source. */
export function CodeDrawingElement({ editor, attributes, element, children }: ElementProps<CodeDrawing>) {
  const { t } = useTranslation()
  const isReadOnly = useReadOnly()
  const isSelected = useIsSelected(editor, element)
  const { code } = element.data
  const drawn = useDebouncedValue(code, drawingDelay)
  const field = useRef<HTMLTextAreaElement>(null)
  useSelectedKey(editor, isSelected, 'Enter', () => field.current?.focus())
  return (
    <div {...attributes}>
      <div contentEditable={false} className="code-drawing" data-selected={isSelected || undefined}>
        {isReadOnly ? (
          <pre>{code}</pre>
        ) : (
          <Source
            ref={field}
            code={code}
            isNew={() => isNew(editor, element)}
            onChange={(changed) =>
              writeInField(editor, element, { data: { ...element.data, code: changed } })
            }
            onLeave={(to) => leaveField(editor, editor.api.findPath(element), to)}
          />
        )}
        {drawn.trim() ? (
          <MarkdownErrorBoundary resetKey={drawn} fallback={<p dir="auto">{t('diagram-not-drawn')}</p>}>
            <Diagram source={drawn} />
          </MarkdownErrorBoundary>
        ) : (
          <p dir="auto">{t('diagram-appears-here')}</p>
        )}
      </div>
      {children}
    </div>
  )
}

/** One that redo restores is not new, and would take the next redo key. */
const isNew = (editor: PlateEditor, element: CodeDrawing) =>
  !element.data.code && editor.history.redos.length === 0 && editor.api.void()?.[0] === element

interface SourceProps {
  ref: React.RefObject<HTMLTextAreaElement | null>
  code: string
  /** Whether the diagram was just inserted. */
  isNew: () => boolean
  onChange: (code: string) => void
  onLeave: (to: 'block' | 'next') => void
}

function Source({ ref, code, isNew, onChange, onLeave }: SourceProps) {
  const { t } = useTranslation()
  const [value, setValue] = useState(code)
  const [stored, setStored] = useState(code)
  // The editor renders later than the field, whose caret would jump to the end of a value from the note.
  if (stored !== code) {
    setStored(code)
    setValue(code)
  }
  const focusNew = useEffectEvent(() => {
    if (isNew()) ref.current?.focus({ preventScroll: true })
  })
  // Synchronously, so that the next typed letters arrive here.
  useLayoutEffect(() => focusNew(), [])

  const handleKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    const { key, currentTarget, nativeEvent } = event
    if (isForInputMethod(nativeEvent)) return
    const { selectionStart, selectionEnd } = currentTarget
    const isAtEnd = selectionStart === value.length && selectionEnd === value.length
    const isAtStart = selectionStart === 0 && selectionEnd === 0
    // React bubbles Tab to the editor, which would indent the block.
    if (key === 'Tab') event.stopPropagation()
    const leaves = key === 'Escape' || (key === 'ArrowDown' && isAtEnd) || (key === 'ArrowUp' && isAtStart)
    if (!leaves) return
    event.preventDefault()
    event.stopPropagation()
    onLeave(key === 'ArrowDown' ? 'next' : 'block')
  }
  return (
    <FieldInText>
      <textarea
        ref={ref}
        value={value}
        placeholder={'graph TD\n  A --> B'}
        aria-label={`${t('code-drawing')} · Mermaid`}
        autoCapitalize="off"
        autoComplete="off"
        spellCheck={false}
        onChange={({ target }) => {
          setValue(target.value)
          onChange(target.value)
        }}
        onKeyDown={handleKeyDown}
      />
    </FieldInText>
  )
}
