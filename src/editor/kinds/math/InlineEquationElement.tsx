import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover } from '../../../ui/controls/floating/Popover.tsx'
import type { InlineEquation } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { EquationPopoverContent } from './EquationPopoverContent.tsx'
import { EmptyFormula, Formula } from './Formula.tsx'

/** A formula inside text. Its form opens when the caret reaches it. */
export function InlineEquationElement(props: ElementProps<InlineEquation>) {
  const { editor, attributes, element, children } = props
  const { t } = useTranslation()
  const isSelected = useIsSelected(editor, element)
  const [isOpen, setIsOpen] = useState(false)
  const formula = useRef<HTMLSpanElement>(null)
  useEffect(() => setIsOpen(isSelected && editor.api.isCollapsed()), [isSelected, editor])
  return (
    <span {...attributes}>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: the arrow keys move the caret here */}
      <span
        ref={formula}
        contentEditable={false}
        className="equation"
        data-selected={isSelected || undefined}
        data-open={isOpen || undefined}
        data-empty={!element.texExpression || undefined}
        // After a press outside the editor the formula is still selected, so the effect above does not run.
        onClick={() => setIsOpen(editor.api.isCollapsed())}
      >
        {element.texExpression ? (
          <Formula expression={element.texExpression} />
        ) : (
          <EmptyFormula text={t('new-equation')} />
        )}
      </span>
      {isOpen && !editor.api.isReadOnly() && (
        // Mounted only while open: a closed popover per formula would slow down long notes.
        <Popover open onOpenChange={setIsOpen}>
          <EquationPopoverContent
            editor={editor}
            element={element}
            isInline
            setOpen={setIsOpen}
            placeholder="E = mc^2"
            anchor={formula}
          />
        </Popover>
      )}
      {children}
    </span>
  )
}
