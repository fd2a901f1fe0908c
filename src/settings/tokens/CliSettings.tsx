import './tokens.css'
import { CopyButton } from '../../markdown/CopyButton.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'

const features = [
  'cli-feature-notes',
  'cli-feature-search',
  'cli-feature-tags',
  'cli-feature-history',
  'cli-feature-attachments',
  'cli-feature-automation',
]

/** Instructions for connecting an assistant to the user's notes. */
export function CliSettings() {
  const { t } = useTranslation()
  const instruction = t('cli-skill-install', { url: apiUrl('/skills') })
  return (
    <SettingsCard icon="tabler:terminal-2" title={t('Quenzo CLI')} description={t('cli-overview')}>
      <SettingsSection title={t('cli-installation')} description={t('cli-installation-description')}>
        <div className="cli-instruction">
          <Icon icon="tabler:terminal-2" width={18} className="shrink-0 text-muted" />
          <code dir="auto" className="wrap-anywhere min-w-0 flex-1">
            {instruction}
          </code>
          <CopyButton content={instruction} size={18} />
        </div>
      </SettingsSection>
      <SettingsSection title={t('supported-features')} description={t('cli-features-description')}>
        <ul className="cli-features">
          {features.map((feature) => (
            <li key={feature}>
              <Icon icon="tabler:check" width={16} className="shrink-0 text-success" />
              {t(feature)}
            </li>
          ))}
        </ul>
      </SettingsSection>
    </SettingsCard>
  )
}
