import './import.css'
import { useState } from 'react'
import { useFeatureFlags } from '../../stores/featureFlags/FeatureFlagsProvider.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { ImportSourceIcon } from './ImportSourceIcon.tsx'
import { ImportWizard, type InitialImport } from './ImportWizard.tsx'
import { useImportJobs } from './importQueries.ts'
import { availableImportSources } from './importSources.ts'
import { useMigrationArchive } from './migration/useMigrationArchive.ts'
import { RecentImportTasks } from './RecentImportTasks.tsx'
import { useRefreshAfterImports } from './useRefreshAfterImports.ts'

/** Props of the open wizard. Empty for a new import. */
interface OpenWizard {
  initialJobId?: string
  initialImport?: InitialImport
}

export function ImportPage() {
  const { t } = useTranslation()
  const flags = useFeatureFlags()
  const [wizard, setWizard] = useState<OpenWizard>()
  const sources = availableImportSources(flags)
  useRefreshAfterImports(useImportJobs().data)
  useMigrationArchive((file) => {
    if (flags['import.quenzo']) setWizard({ initialImport: { file, source: 'QUENZO', autoConfirm: true } })
  })

  if (wizard) {
    const { initialJobId, initialImport } = wizard
    const key = initialImport ? 'handed' : 'own'
    return (
      <ImportWizard key={key} {...{ initialJobId, initialImport }} onClose={() => setWizard(undefined)} />
    )
  }
  return (
    <SettingsCard
      icon="tabler:file-import"
      title={t('import-and-migrate')}
      description={t('import-page-description')}
    >
      <div className="import-hero">
        <div className="flex gap-2">
          {sources.slice(0, 3).map((source) => (
            <span key={source.source} className="import-tile" data-size="large">
              <ImportSourceIcon source={source} size={source.picture ? 24 : 23} />
            </span>
          ))}
        </div>
        <div className="import-hero-text">
          <h2 className="import-heading">{t('import-hero-title')}</h2>
          <p className="import-hint">{t('import-hero-description')}</p>
        </div>
        <Button
          variant="primary"
          disabled={sources.length === 0}
          endContent={<Icon icon="tabler:arrow-right" width={16} />}
          onClick={() => setWizard({})}
        >
          {t('start-import')}
        </Button>
      </div>
      <RecentImportTasks onOpen={(initialJobId) => setWizard({ initialJobId })} />
    </SettingsCard>
  )
}
