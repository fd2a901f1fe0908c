/*
 * Shows a block formula, or a prompt while it has no expression, as the trigger of the popover
 * that holds its form. The form opens on a press, on Enter while the block is selected, or on
 * mount if the block is already selected and nothing waits to be redone. In read-only mode the
 * popover stays closed whatever isOpen says.
 */
import { type PlateEditor, useReadOnly } from 'platejs/react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover, PopoverTrigger } from '../../../ui/controls/Popover.tsx'
import type { Equation } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { EquationPopoverContent } from './EquationPopoverContent.tsx'
import { Formula } from './Formula.tsx'
import { NoFormula } from './NoFormula.tsx'

const example =
  '\\begin{cases}\n  x^2 &\\quad x > 0 \\\\\n  0 &\\quad x = 0 \\\\\n  -x^2 &\\quad x < 0\n\\end{cases}'

/** A formula on lines of its own. One just inserted opens its form at once. */
export function EquationElement({ editor, attributes, element, children }: ElementProps<Equation>) {
  const { t } = useTranslation()
  const isReadOnly = useReadOnly()
  const isSelected = useIsSelected(editor, element)
  // One that redo brings back is no new one: its form would take the next key for redo.
  const [isOpen, setIsOpen] = useState(isSelected && editor.history.redos.length === 0)
  const formula = useRef<HTMLButtonElement>(null)
  useOpeningKey(editor, isSelected, () => setIsOpen(true))
  return (
    <div {...attributes} className="equation-block">
      <Popover open={isOpen && !isReadOnly} onOpenChange={setIsOpen}>
        <PopoverTrigger
          ref={formula}
          contentEditable={false}
          className="equation"
          data-selected={isSelected || undefined}
          data-empty={!element.texExpression || undefined}
        >
          {element.texExpression ? (
            <Formula expression={element.texExpression} />
          ) : (
            <NoFormula text={t('add-tex-equation')} />
          )}
        </PopoverTrigger>
        <EquationPopoverContent
          editor={editor}
          element={element}
          isInline={false}
          setOpen={setIsOpen}
          placeholder={`f(x) = ${example}`}
          anchor={formula}
        />
      </Popover>
      {children}
    </div>
  )
}

/** Enter opens the selected block, which has no text that it could part. */
function useOpeningKey(editor: PlateEditor, isSelected: boolean, open: () => void) {
  const pressKey = useEffectEvent((event: KeyboardEvent) => {
    const { key, target, shiftKey, altKey, ctrlKey, metaKey } = event
    // The listener sits on the whole editing surface, so a key pressed in a field or button nested
    // there arrives with another target and is left to it.
    if (key !== 'Enter' || target !== event.currentTarget) return
    if (shiftKey || altKey || ctrlKey || metaKey || !editor.api.isCollapsed()) return
    // React handles bubbling events at its root, above the surface. Stopping the native event here
    // keeps Enter from the editor's own bubbling key handler, and preventDefault keeps the browser
    // from adding a line break.
    event.preventDefault()
    event.stopPropagation()
    open()
  })
  useEffect(() => {
    if (!isSelected) return
    const surface = editor.api.toDOMNode(editor)
    // One function is needed for both adding and removing. The effect event behind it sees the
    // latest open, so a new callback on each render does not subscribe again.
    const listener = (event: KeyboardEvent) => pressKey(event)
    surface?.addEventListener('keydown', listener)
    return () => surface?.removeEventListener('keydown', listener)
  }, [editor, isSelected])
}
