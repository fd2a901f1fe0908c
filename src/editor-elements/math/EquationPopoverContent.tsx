import type { Path } from 'platejs'
import { useReadOnly } from 'platejs/react'
import type { RefObject } from 'react'
import { useTranslation } from 'react-i18next'
import type { Equation, InlineEquation } from '../../editor/document.ts'
import { emptyLineBehind } from '../../editor/leaveVoidBlock.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'
import { focusNow } from '../../editor/surface/showNow.ts'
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

export function EquationPopoverContent({ open, setOpen, anchor, ...form }: EquationPopoverContentProps) {
  if (useReadOnly()) return null
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverContent anchor={anchor} initialFocus={false} finalFocus={false} className="equation-form">
        <EquationForm {...form} setOpen={setOpen} />
      </PopoverContent>
    </Popover>
  )
}

/** Lives as long as the popover is open, and remembers how the formula was when it opened. */
function EquationForm(props: Omit<EquationPopoverContentProps, 'open' | 'anchor'>) {
  const { editor, element, isInline, setOpen, placeholder } = props
  const { t } = useTranslation()
  const close = (path?: Path) => {
    setOpen(false)
    // Whoever has written a formula writes on behind it.
    const line = path && !isInline && emptyLineBehind(editor, path)
    if (path) editor.tf.select(line || path, { next: isInline })
    focusNow(editor)
  }
  const input = useEquationInput({ editor, element, isInline, onClose: close })
  return (
    <>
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
    </>
  )
}
