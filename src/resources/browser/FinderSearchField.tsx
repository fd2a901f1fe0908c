import './finder.css'
import { useRef } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface FinderSearchFieldProps {
  value: string
  onChange: (text: string) => void
}

export function FinderSearchField({ value, onChange }: FinderSearchFieldProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const clear = () => {
    onChange('')
    input.current?.focus()
  }
  return (
    <div className="field-frame finder-search">
      <Icon icon="tabler:search" width={18} className="text-muted" />
      <input
        ref={input}
        aria-label={t('search-files')}
        placeholder={t('search-files')}
        autoComplete="off"
        value={value}
        onChange={({ currentTarget }) => onChange(currentTarget.value)}
      />
      {value && <IconButton tooltip="clear" icon="tabler:x" size={16} onClick={clear} />}
    </div>
  )
}
