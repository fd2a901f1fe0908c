import { Select as Base } from '@base-ui/react/select'
import type { ReactNode } from 'react'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { type OpenStateProps, useBackAwareOpenState } from '../back/useBackAwareOpenState.ts'
import { OverlayDepth } from '../back/useOverlayBack.tsx'
import { classes } from '../classes.ts'
import { portalContainerRef, usePortalContainer } from '../floating/portalContainer.ts'

export interface SelectOption<Value extends string = string> {
  value: Value
  label: string
  /** Shown below the label while the list is open. */
  description?: string
  icon?: ReactNode
  isDisabled?: boolean
}

interface SelectProps<Value extends string> {
  options: readonly SelectOption<Value>[]
  /** Null while nothing is chosen. */
  value?: Value | null
  defaultValue?: Value
  onValueChange?: (value: Value) => void
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean, details: Base.Root.OpenChangeEventDetails) => void
  /** Without one, give an `aria-label`. */
  label?: ReactNode
  'aria-label'?: string
  placeholder?: ReactNode
  /** The name under which a form sends the value. */
  name?: string
  disabled?: boolean
  className?: string
}

export function Select<Value extends string>({
  options,
  onValueChange,
  isOpen,
  label,
  'aria-label': ariaLabel,
  placeholder,
  className,
  ...root
}: SelectProps<Value>) {
  const container = usePortalContainer()
  return (
    <Base.Root {...root} open={isOpen} onValueChange={(value) => value !== null && onValueChange?.(value)}>
      <div className={classes('field', className)}>
        {label && <Base.Label className="field-label">{label}</Base.Label>}
        <Base.Trigger className="field-frame select-trigger" aria-label={ariaLabel}>
          <Base.Value className="select-value">
            {(value: Value | null) => {
              const chosen = options.find((option) => option.value === value)
              return chosen ? [chosen.icon, chosen.label] : placeholder
            }}
          </Base.Value>
          <Base.Icon className="select-icon">
            <IconlyFlatIcon name="chevron-down" width={16} />
          </Base.Icon>
        </Base.Trigger>
      </div>
      <Base.Portal container={portalContainerRef(container)}>
        <Base.Positioner className="overlay-floating" sideOffset={4} alignItemWithTrigger={false}>
          <Base.Popup className="overlay-floating app-menu-surface select-popup">
            {options.map(({ value, label: text, description, icon, isDisabled }) => (
              <Base.Item key={value} value={value} disabled={isDisabled} className="menu-item">
                {icon}
                <span>
                  <Base.ItemText>{text}</Base.ItemText>
                  {description && <span className="block text-muted text-xs">{description}</span>}
                </span>
                <Base.ItemIndicator className="menu-item-end">
                  <IconlyFlatIcon name="check" width={16} />
                </Base.ItemIndicator>
              </Base.Item>
            ))}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}

export function BackAwareSelect<Value extends string>({
  isOpen,
  defaultOpen,
  onOpenChange,
  ...rest
}: Omit<SelectProps<Value>, keyof OpenStateProps> & OpenStateProps) {
  const state = useBackAwareOpenState({ isOpen, defaultOpen, onOpenChange })
  return (
    <OverlayDepth>
      <Select {...rest} {...state} />
    </OverlayDepth>
  )
}
