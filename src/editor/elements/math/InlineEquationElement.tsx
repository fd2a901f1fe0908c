import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover } from '../../../ui/controls/Popover.tsx'
import type { InlineEquation } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { EquationPopoverContent } from './EquationPopoverContent.tsx'
import { Formula } from './Formula.tsx'
import { NoFormula } from './NoFormula.tsx'

/** A formula in text. Its form opens as soon as the caret stands on it. */
export function InlineEquationElement(props: ElementProps<InlineEquation>) {
  const { editor, attributes, element, children } = props
  const { t } = useTranslation()
  const isSelected = useIsSelected(editor, element)
  const [isOpen, setIsOpen] = useState(false)
  const formula = useRef<HTMLSpanElement>(null)
  useEffect(() => setIsOpen(isSelected && editor.api.isCollapsed()), [isSelected, editor])
  return (
    <span {...attributes}>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: keys bring the caret here */}
      <span
        ref={formula}
        contentEditable={false}
        className="equation"
        data-selected={isSelected || undefined}
        data-empty={!element.texExpression || undefined}
        // After a press outside of the editor the caret still stands here, and so cannot arrive.
        onClick={() => setIsOpen(editor.api.isCollapsed())}
      >
        {element.texExpression ? (
          <Formula expression={element.texExpression} />
        ) : (
          <NoFormula text={t('new-equation')} />
        )}
      </span>
      {isOpen && !editor.api.isReadOnly() && (
        // Most formulas are only read, and a closed form in each of them would take its time.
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
