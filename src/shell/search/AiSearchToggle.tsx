import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

interface AiSearchToggleProps {
  isOn: boolean
  onToggle: () => void
}

export function AiSearchToggle({ isOn, onToggle }: AiSearchToggleProps) {
  const { t } = useTranslation()
  return (
    <button type="button" className="search-ai-toggle" aria-pressed={isOn} onClick={onToggle}>
      <Icon icon="solar:magic-stick-3-linear" width={18} />
      {t('ai-search')}
      <kbd>Tab</kbd>
    </button>
  )
}
