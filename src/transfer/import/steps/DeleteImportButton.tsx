import type { ImportJob } from '../../../contracts/transfer/importJob.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import type { ImportActions } from '../importQueries.ts'
import { isActive } from '../importRules.ts'

/** Moves what an import has brought to the recycle bin, also after it was interrupted. */
export function DeleteImportButton({ job, actions }: { job: ImportJob; actions: ImportActions }) {
  const { t } = useTranslation()
  const { deleteImportedData } = actions
  if (isActive(job) || job.importedNoteCount + job.importedAssetCount === 0) return null
  return (
    <AsyncButton
      variant="ghost"
      className="text-danger"
      isLoading={deleteImportedData.isPending}
      onClick={() => deleteImportedData.mutate({ jobId: job.id })}
    >
      {t('delete-this-import')}
    </AsyncButton>
  )
}
