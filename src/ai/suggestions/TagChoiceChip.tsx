import './suggestions.css'
import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Checkbox } from '../../ui/controls/fields/Checkbox.tsx'

interface TagChoiceChipProps {
  value: boolean
  onChange: (value: boolean) => void
  label?: ReactNode
}

/** A checkbox that looks like a chip. */
export function TagChoiceChip({ value, onChange, label }: TagChoiceChipProps) {
  const { t } = useTranslation()
  return (
    <Checkbox
      className="tag-choice"
      checked={value}
      onChange={({ currentTarget }) => onChange(currentTarget.checked)}
    >
      {label ?? t(value ? 'enabled' : 'disabled')}
    </Checkbox>
  )
}
