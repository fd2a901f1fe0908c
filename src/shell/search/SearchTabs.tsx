import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

const tabs = [
  { key: 'all', label: 'all', icon: 'solar:widget-5-linear' },
  { key: 'QUENZ', label: 'quenzo', icon: 'solar:bolt-linear' },
  { key: 'NOTE', label: 'notes', icon: 'solar:document-text-linear' },
  { key: 'resource', label: 'resources', icon: 'tabler:folder-open' },
  { key: 'app', label: 'plugin', icon: 'solar:widget-add-linear' },
] as const

export type SearchTab = (typeof tabs)[number]['key']

interface SearchTabsProps {
  current: SearchTab
  onChange: (tab: SearchTab) => void
}

export function SearchTabs({ current, onChange }: SearchTabsProps) {
  const { t } = useTranslation()
  return (
    <div className="search-tabs" role="tablist" aria-label={t('global-search')}>
      {tabs.map(({ key, label, icon }) => (
        <button
          key={key}
          type="button"
          role="tab"
          aria-selected={key === current}
          onClick={() => onChange(key)}
        >
          <Icon icon={icon} width={16} />
          {t(label)}
        </button>
      ))}
    </div>
  )
}
