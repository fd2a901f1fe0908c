import type { ImportSource } from '../../../contracts/transfer/importSources.ts'
import { formatBytes } from '../../../stores/toasts/uploadProgress.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { FilePicker } from '../FilePicker.tsx'
import { ImportSourceIcon } from '../ImportSourceIcon.tsx'
import { importSourceEntry, type SourceWithIcon, sourceText } from '../importSources.ts'

interface SourceStepProps {
  sources: readonly SourceWithIcon[]
  selected: ImportSource
  onSelect: (source: ImportSource) => void
  maxArchiveBytes: string
  isUploading: boolean
  onPick: (file: File) => void
}

export function SourceStep({
  sources,
  selected,
  onSelect,
  maxArchiveBytes,
  isUploading,
  onPick,
}: SourceStepProps) {
  const { t } = useTranslation()
  return (
    <>
      <div>
        <h2 className="import-heading">{t('choose-import-source')}</h2>
        <p className="import-hint">{t('import-source-hint')}</p>
        {importSourceEntry(selected) && (
          <p className="import-hint max-sm:hidden">
            {t('import-format-limit', {
              format: sourceText(t, selected, 'format'),
              size: formatBytes(Number(maxArchiveBytes)),
            })}
          </p>
        )}
      </div>
      {sources.length === 0 ? (
        <div role="status" className="import-box">
          <strong>{t('import-no-sources')}</strong>
          <span className="import-hint">{t('import-no-sources-description')}</span>
        </div>
      ) : (
        <>
          <div className="import-sources">
            {sources.map((entry) => (
              <button
                key={entry.source}
                type="button"
                aria-pressed={entry.source === selected}
                aria-label={`${sourceText(t, entry.source, 'label')} · ${sourceText(t, entry.source, 'format')}`}
                onClick={() => onSelect(entry.source)}
              >
                <ImportSourceIcon source={entry} size={27} />
                <strong>{sourceText(t, entry.source, 'label')}</strong>
                <span>{sourceText(t, entry.source, 'description')}</span>
                <small>{sourceText(t, entry.source, 'format')}</small>
              </button>
            ))}
          </div>
          <div className="import-bar">
            <Icon icon="tabler:shield-check" width={20} className="text-success" />
            <div className="min-w-0 flex-1">
              <div className="font-medium">
                {t('import-selected-source', { source: sourceText(t, selected, 'label') })}
              </div>
              <div className="import-hint">{t('import-scan-first')}</div>
            </div>
            <FilePicker source={selected} onPick={onPick}>
              {(open) => (
                <AsyncButton
                  variant="primary"
                  isLoading={isUploading}
                  endContent={<Icon icon="tabler:arrow-up-right" width={16} />}
                  onClick={open}
                >
                  {t('select-export-package')}
                </AsyncButton>
              )}
            </FilePicker>
          </div>
        </>
      )}
    </>
  )
}
