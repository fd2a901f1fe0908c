import type { ReactNode } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ModelIcon, ProviderIcon } from '../models/ProviderIcon.tsx'

interface RichOption {
  key: string
  label: string
  description?: string
  /** Shows the provider's logo. */
  provider?: string
  /** Shows the logo of the model's maker. */
  modelKey?: string
  icon?: ReactNode
  /** A badge beside the label. */
  chip?: string
}

interface RichSelectProps {
  value: string
  options: readonly RichOption[]
  onChange: (key: string) => void
  placeholder: string
  ariaLabel: string
  className?: string
}

/** A select whose options have logos and descriptions. */
export function RichSelect({ value, options, onChange, placeholder, ariaLabel, className }: RichSelectProps) {
  const selected = options.find(({ key }) => key === value)
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        className={classes('field-frame rich-select', className)}
        aria-label={selected ? `${ariaLabel}: ${selected.label}` : ariaLabel}
      >
        {selected && <OptionMark {...selected} />}
        <span className={classes('truncate', !selected && 'text-muted')}>
          {selected?.label ?? placeholder}
        </span>
        <Icon icon="tabler:chevron-down" width={16} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="rich-select-menu">
        <DropdownMenuRadioGroup value={value} onValueChange={onChange}>
          {options.map((option) => (
            <DropdownMenuRadioItem key={option.key} value={option.key} closeOnClick label={option.label}>
              <span className="ai-mark-tile">
                <OptionMark {...option} />
              </span>
              <span className="min-w-0">
                <span className="block truncate">
                  {option.label}
                  {option.chip && <span className="ai-settings-chip">{option.chip}</span>}
                </span>
                {option.description && (
                  <small className="block truncate text-muted">{option.description}</small>
                )}
              </span>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function OptionMark({ provider, modelKey, icon }: RichOption) {
  if (provider) return <ProviderIcon provider={provider} />
  if (modelKey) return <ModelIcon modelName={modelKey} />
  return icon
}
