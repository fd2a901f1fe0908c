import type { Path } from 'platejs'
import type { RefObject } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/Button.tsx'
import { PopoverContent } from '../../../ui/controls/Popover.tsx'
import type { Equation, InlineEquation } from '../../document.ts'
import { emptyLineBehind } from '../../leaveVoidBlock.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusNow } from '../../surface/showNow.ts'
import { useEquationInput } from './useEquationInput.ts'

interface EquationPopoverContentProps
  extends Pick<ElementProps<Equation | InlineEquation>, 'editor' | 'element'> {
  isInline: boolean
  setOpen: (open: boolean) => void
  placeholder: string
  /** The formula that is being written. */
  anchor: RefObject<HTMLElement | null>
}

/** The form of a formula, inside the `Popover` of its element. */
export function EquationPopoverContent({ anchor, ...form }: EquationPopoverContentProps) {
  return (
    <PopoverContent anchor={anchor} initialFocus={false} finalFocus={false} className="p-0">
      <EquationForm {...form} />
    </PopoverContent>
  )
}

/** Lives as long as the popover is open, and remembers how the formula was when it opened. */
function EquationForm(props: Omit<EquationPopoverContentProps, 'anchor'>) {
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
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the field and the button inside
    <div className="equation-form" tabIndex={-1} onKeyDown={input.onFormKeyDown}>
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
    </div>
  )
}
