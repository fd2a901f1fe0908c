import type { Attachment } from '../../contracts/files/resource.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { announceChange } from '../browser/announceChange.ts'
import { useEmptyAttachmentTrash, usePurgeAttachments, useRestoreAttachments } from '../data/attachments.ts'

type Files = readonly Attachment[]
const idsOf = (items: Files) => items.map(({ id }) => id)

/** Commands on deleted files. Each shows a toast with its result. */
export function useTrashCommands(clearSelection: () => void) {
  const { t } = useTranslation()
  const { mutateAsync: restore } = useRestoreAttachments()
  const { mutateAsync: purge } = usePurgeAttachments()
  const { mutateAsync: emptyTrash, isPending: isEmptying } = useEmptyAttachmentTrash()

  async function announce<Answer>(...change: Parameters<typeof announceChange<Answer>>) {
    if (await announceChange(...change)) clearSelection()
  }
  const emptyAll = () =>
    announceChange(emptyTrash(), ({ kept }) =>
      kept > 0 ? t('files-still-in-use', { count: kept }) : t('delete-success'),
    )
  return {
    isEmptying,

    restoreFiles(items: Files) {
      if (items.length === 0) return
      void announce(
        restore({ ids: idsOf(items) }),
        (parts) => t(parts.some(({ wereShared }) => wereShared) ? 'restored-not-shared' : 'restored'),
        { count: items.length },
      )
    },

    purgeFiles(items: Files) {
      if (items.length === 0) return
      void showTipsDialog({
        title: t('label-and-value', {
          label: t('delete-permanently'),
          value: t('attachments-count', { count: items.length }),
        }),
        content: (
          <>
            <p className="mb-2">{t('purge-confirm')}</p>
            <p>{t('notes-lose-purged-files')}</p>
          </>
        ),
        onConfirm: () =>
          void announce(purge({ ids: idsOf(items) }), 'delete-success', { count: items.length }),
      })
    },

    /** Includes files hidden by a search, so the confirmation says that. */
    purgeAll: () =>
      void showTipsDialog({
        title: t('empty-trash'),
        content: (
          <>
            <p className="mb-2 font-semibold">{t('empty-files-confirm')}</p>
            <p>{t('cannot-be-undone')}</p>
          </>
        ),
        onConfirm: () => void emptyAll().then((isDone) => isDone && clearSelection()),
      }),
  }
}
