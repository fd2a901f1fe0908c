import { type ComponentProps, type ReactNode, use } from 'react'
import { classes } from '../../../ui/controls/classes.ts'
import { ControlTooltip } from '../../../ui/controls/floating/ControlTooltip.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { TooltipSide } from './Toolbar.tsx'

export interface ToolbarButtonProps extends ComponentProps<'button'> {
  size?: 'sm' | 'default' | 'lg'
  variant?: 'default' | 'outline'
  /** For a button that switches something on and off. */
  pressed?: boolean
  /** Shows that the button opens a menu. */
  isDropdown?: boolean
  /** A button that only has an icon also needs an `aria-label`. */
  tooltip?: ReactNode
}

/** A press on it leaves the focus and the selection in the text. */
export function ToolbarButton({
  size = 'sm',
  variant = 'default',
  pressed,
  isDropdown = false,
  tooltip,
  className,
  children,
  onMouseDown,
  ...rest
}: ToolbarButtonProps) {
  const side = use(TooltipSide)
  return (
    <button
      type="button"
      aria-pressed={pressed}
      {...rest}
      className={classes('toolbar-button', className)}
      data-size={size}
      data-variant={variant}
      onMouseDown={(event) => {
        event.preventDefault()
        onMouseDown?.(event)
      }}
    >
      {children}
      {isDropdown && <EditorIcon name="chevron-down" width={12} className="toolbar-chevron" />}
      {tooltip && (
        <ControlTooltip delay={400} side={side} sideOffset={8} className="toolbar-tooltip">
          {tooltip}
        </ControlTooltip>
      )}
    </button>
  )
}
