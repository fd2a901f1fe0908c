import { useState } from 'react'
import type { FolderMode, ImportJob } from '../../../contracts/transfer/importJob.ts'
import { formatBytes } from '../../../stores/toasts/uploadProgress.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import type { useConfirmImport } from '../importQueries.ts'

interface FolderModeOption {
  value: FolderMode
  title: string
  description: string
  icon: string
  isRecommended?: boolean
}

const importFolderModes: readonly FolderModeOption[] = [
  {
    value: 'NESTED_TAGS',
    title: 'import-nested',
    description: 'import-nested-example',
    icon: 'tabler:hierarchy-2',
    isRecommended: true,
  },
  {
    value: 'FLATTEN',
    title: 'import-flatten',
    description: 'import-flatten-detail',
    icon: 'tabler:layout-list',
  },
  { value: 'ROOT_TAG', title: 'import-root', description: 'import-root-detail', icon: 'tabler:tag' },
]

interface ConfirmStepProps {
  job: ImportJob
  confirm: ReturnType<typeof useConfirmImport>
}

/** Result of the scan, and the choice of how folders become tags. */
export function ConfirmStep({ job, confirm }: ConfirmStepProps) {
  const { t } = useTranslation()
  const [folderMode, setFolderMode] = useState<FolderMode>('NESTED_TAGS')
  const [rootTag, setRootTag] = useState(() => t('imported-tag'))
  const hasRoot = folderMode === 'ROOT_TAG'
  // The service refuses "Import/".
  const rootTagPath = rootTag
    .split('/')
    .map((name) => name.trim())
    .filter(Boolean)
    .join('/')
  const figures = [
    [job.detectedNoteCount, 'notes'],
    [job.detectedAssetCount, 'attachments'],
    [formatBytes(Number(job.expandedBytes)), 'expanded-size'],
  ] as const
  return (
    <>
      <div>
        <h2 className="import-heading">{t('import-scan-done')}</h2>
        <p className="import-hint">{t('import-confirm-hint')}</p>
      </div>
      <dl className="import-figures">
        {figures.map(([value, label]) => (
          <div key={label}>
            <dt>{t(label)}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {/* Notes of a backup have their tags already. */}
      {job.source !== 'QUENZO' && (
        <fieldset className="import-modes">
          <legend>{t('folder-mapping')}</legend>
          {importFolderModes.map(({ value, title, description, icon, isRecommended }) => (
            <label key={value}>
              <input
                type="radio"
                name="folder-mode"
                checked={folderMode === value}
                onChange={() => setFolderMode(value)}
              />
              <Icon icon={icon} width={20} />
              <span className="min-w-0 flex-1">
                <span className="font-medium">
                  {t(title)}
                  {isRecommended && <small>{t('import-recommended')}</small>}
                </span>
                <span className="import-hint">{t(description)}</span>
              </span>
            </label>
          ))}
        </fieldset>
      )}
      {hasRoot && (
        <TextField
          label={t('root-tag')}
          placeholder={`#${t('imported-tag')}`}
          maxLength={512}
          value={rootTag}
          onChange={({ target }) => setRootTag(target.value)}
        />
      )}
      <div className="import-actions">
        <AsyncButton
          variant="primary"
          isLoading={confirm.isPending}
          disabled={hasRoot && rootTagPath === ''}
          endContent={<Icon icon="tabler:arrow-right" width={16} />}
          onClick={() =>
            confirm.mutate({
              jobId: job.id,
              folderMode,
              rootTagPath: hasRoot ? rootTagPath : null,
              duplicatePolicy: 'SKIP',
            })
          }
        >
          {t('start-background-import')}
        </AsyncButton>
      </div>
    </>
  )
}
