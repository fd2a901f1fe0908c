import { useReadOnly } from 'platejs/react'
import type { RefObject } from 'react'
import { useTranslation } from 'react-i18next'
import type { Equation, InlineEquation } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'
import { Button } from '../../shell/controls/Button.tsx'
import { Popover, PopoverContent } from '../../shell/controls/Popover.tsx'
import { useEquationInput } from './useEquationInput.ts'

interface EquationPopoverContentProps
  extends Pick<ElementProps<Equation | InlineEquation>, 'editor' | 'element'> {
  isInline: boolean
  open: boolean
  setOpen: (open: boolean) => void
  placeholder: string
  /** The formula that is being written. */
  anchor: RefObject<HTMLElement | null>
}

export function EquationPopoverContent(props: EquationPopoverContentProps) {
  const { editor, element, isInline, open, setOpen, placeholder, anchor } = props
  const { t } = useTranslation()
  const isReadOnly = useReadOnly()

  const close = () => {
    setOpen(false)
    editor.tf.select(element, isInline ? { next: true, focus: true } : { focus: true })
  }
  const input = useEquationInput({ editor, element, isInline, open, onClose: close })

  if (isReadOnly) return null
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverContent
        anchor={anchor}
        side="bottom"
        initialFocus={false}
        finalFocus={false}
        className="equation-form"
      >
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
      </PopoverContent>
    </Popover>
  )
}
