import './import.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { ImportSource } from '../../contracts/transfer/importSources.ts'
import { useFeatureFlags } from '../../stores/featureFlags/FeatureFlagsProvider.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { ImportStepBar } from './ImportStepBar.tsx'
import {
  useConfirmImport,
  useImportActions,
  useImportJob,
  useImportLimits,
  useReloadImportJobs,
} from './importQueries.ts'
import { classifyImportError, type WizardStep, wizardStepFor } from './importRules.ts'
import { availableImportSources, importSourceEntry } from './importSources.ts'
import { ConfirmStep } from './steps/ConfirmStep.tsx'
import { ProgressStep } from './steps/ProgressStep.tsx'
import { ScanStep } from './steps/ScanStep.tsx'
import { SourceStep } from './steps/SourceStep.tsx'
import { TechnicalDetails } from './TechnicalDetails.tsx'
import { useImportUpload } from './upload/useImportUpload.ts'

export interface InitialImport {
  file: File
  source: ImportSource
  /** Starts the import as soon as the archive is scanned. */
  autoConfirm: boolean
}

interface ImportWizardProps {
  initialJobId?: string
  initialImport?: InitialImport
  onClose?: () => void
}

export const ImportWizard = observer(function ImportWizard({
  initialJobId,
  initialImport,
  onClose,
}: ImportWizardProps) {
  const { t } = useTranslation()
  const [jobId, setJobId] = useState(initialJobId)
  const [ownStep, setOwnStep] = useState<WizardStep>(initialJobId ? 2 : 1)
  const [chosen, setChosen] = useState<ImportSource>(initialImport?.source ?? 'OBSIDIAN')
  const [handedIn, setHandedIn] = useState(initialImport)
  const sources = availableImportSources(useFeatureFlags())
  const limits = useImportLimits()
  const { importMaxArchiveBytes: maxArchiveBytes = '1073741824' } = limits.data ?? {}
  const { data: job } = useImportJob(jobId)
  const reloadJobs = useReloadImportJobs()
  const confirm = useConfirmImport()
  const actions = useImportActions()
  const upload = useImportUpload({
    maxArchiveBytes,
    jobId,
    onJob(id) {
      setJobId(id)
      reloadJobs()
    },
    onBegun: (hasBegun) => setOwnStep(hasBegun ? 2 : 1),
  })

  const step = wizardStepFor(job, ownStep)
  const isOffered = sources.some(({ source }) => source === chosen)
  const selected = step === 1 && !isOffered ? (sources[0]?.source ?? chosen) : chosen
  // Upload errors are outdated once the job has left that status.
  const { error, refusal } = job && job.status !== 'UPLOADING' ? {} : upload
  // Until the limits have loaded, large archives would be refused.
  const handed = limits.isPending ? undefined : handedIn
  useHandedImport(handed, job, { start: upload.start, confirm: confirm.mutate })

  function chooseAgain(source: ImportSource) {
    setJobId(undefined)
    setOwnStep(1)
    setChosen(source)
  }

  const isBusy =
    upload.isUploading || confirm.isPending || Object.values(actions).some(({ isPending }) => isPending)
  return (
    <SettingsCard
      className="import-wizard"
      label={t('import-wizard')}
      icon="tabler:transfer"
      title={t('import-and-migrate')}
      description={t('import-page-description')}
      control={
        onClose && (
          <IconButton tooltip="close" icon="tabler:x" size={18} containerSize={40} onClick={onClose} />
        )
      }
    >
      <ImportStepBar current={step} />
      {step === 1 && (
        <SourceStep
          sources={sources}
          selected={selected}
          onSelect={setChosen}
          maxArchiveBytes={maxArchiveBytes}
          isUploading={upload.isUploading}
          onPick={(file) => {
            // What people choose themselves waits for their confirmation.
            setHandedIn(undefined)
            void upload.start(file, selected)
          }}
        />
      )}
      {step === 2 && (
        <ScanStep
          job={job}
          source={importSourceEntry(job?.source ?? selected)}
          isUploading={upload.isUploading}
          percent={upload.percent}
          actions={actions}
          onResume={(file) => job && void upload.start(file, job.source, job)}
          onChooseAgain={chooseAgain}
        />
      )}
      {step === 3 && job && <ConfirmStep job={job} confirm={confirm} />}
      {step === 4 && job && <ProgressStep job={job} actions={actions} />}
      {(refusal || error) && (
        <div key={refusal ?? error} ref={bringIntoView} role="alert" className="import-error">
          <Icon icon="tabler:alert-circle" width={18} />
          <div className="min-w-0 flex-1">
            <strong>{refusal ?? t(classifyImportError(error ?? ''))}</strong>
            {error && <TechnicalDetails>{error}</TechnicalDetails>}
          </div>
        </div>
      )}
      <span className="sr-only" aria-live="polite">
        {isBusy && t('processing')}
      </span>
    </SettingsCard>
  )
})

/** The wizard may be longer than the window. */
const bringIntoView = (message: HTMLElement | null) => message?.scrollIntoView({ block: 'nearest' })

interface HandedActions {
  start: (file: File, source: ImportSource) => Promise<void>
  confirm: ReturnType<typeof useConfirmImport>['mutate']
}

/** Uploads and confirms an archive that another window has sent, once each. */
function useHandedImport(
  handed: InitialImport | undefined,
  job: ReturnType<typeof useImportJob>['data'],
  { start, confirm }: HandedActions,
) {
  const isStarted = useRef(false)
  const isConfirmed = useRef(false)
  const begin = useEffectEvent(({ file, source }: InitialImport) => {
    if (isStarted.current) return
    isStarted.current = true
    void start(file, source)
  })
  useEffect(() => {
    if (handed) begin(handed)
  }, [handed])

  const readyId = handed?.autoConfirm && job?.status === 'READY' ? job.id : undefined
  useEffect(() => {
    if (!readyId || isConfirmed.current) return
    isConfirmed.current = true
    confirm({ jobId: readyId, folderMode: 'NESTED_TAGS', rootTagPath: null, duplicatePolicy: 'SKIP' })
  }, [readyId, confirm])
}
