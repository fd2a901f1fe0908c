import { useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover, PopoverTrigger } from '../../../ui/controls/floating/Popover.tsx'
import type { Equation } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { useSelectedKey } from '../../surface/useSelectedKey.ts'
import { EquationPopoverContent } from './EquationPopoverContent.tsx'
import { EmptyFormula, Formula } from './Formula.tsx'

const example =
  '\\begin{cases}\n  x^2 &\\quad x > 0 \\\\\n  0 &\\quad x = 0 \\\\\n  -x^2 &\\quad x < 0\n\\end{cases}'

/** A formula in a block of its own. A new one opens its form at once. */
export function EquationElement({ editor, attributes, element, children }: ElementProps<Equation>) {
  const { t } = useTranslation()
  const isSelected = useIsSelected(editor, element)
  // A formula that redo restores is not new: its form would take the focus, and with it the next redo key.
  const [isOpen, setIsOpen] = useState(isSelected && editor.history.redos.length === 0)
  const formula = useRef<HTMLButtonElement>(null)
  useSelectedKey(editor, isSelected, 'Enter', () => setIsOpen(true))
  return (
    <div {...attributes} className="equation-block">
      <Popover open={isOpen && !editor.api.isReadOnly()} onOpenChange={setIsOpen}>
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
            <EmptyFormula text={t('add-tex-equation')} />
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
