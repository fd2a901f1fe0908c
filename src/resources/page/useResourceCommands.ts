import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { announceChange } from '../browser/announceChange.ts'
import {
  useDeleteAttachments,
  useDuplicateAttachments,
  useMoveAttachments,
  useRenameAttachment,
} from '../data/attachments.ts'
import { useDeleteFolder, useMoveFolder, useRenameFolder } from '../data/resourceFolders.ts'
import { folderIdForPath, isSameOrInside } from './folderPaths.ts'
import { openDeleteFilesConfirm } from './openDeleteFilesConfirm.tsx'
import type { Resources } from './useResources.ts'

type Files = readonly Attachment[]
const idsOf = (items: Files) => items.map(({ id }) => id)

/** Commands on files and folders. Each shows a toast with its result. */
export function useResourceCommands(
  { allFolders, currentPath, goToRoot }: Resources,
  clearSelection: () => void,
) {
  const { t } = useTranslation()
  const { mutateAsync: renameFile } = useRenameAttachment()
  const { mutateAsync: duplicate } = useDuplicateAttachments()
  const { mutateAsync: moveFiles } = useMoveAttachments()
  const { mutateAsync: deleteFiles } = useDeleteAttachments()
  const { mutateAsync: renameFolder } = useRenameFolder()
  const { mutateAsync: moveFolder } = useMoveFolder()
  const { mutateAsync: deleteFolder } = useDeleteFolder()

  async function removeFolder({ id, path }: ResourceFolder) {
    if (!(await announceChange(deleteFolder({ id }), 'delete-success'))) return
    if (isSameOrInside(path, currentPath)) goToRoot()
  }
  return {
    renameFile: (id: string, name: string) => announceChange(renameFile({ id, name }), 'renamed'),

    async duplicateFiles(items: Files) {
      if (items.length > 0) await announceChange(duplicate({ ids: idsOf(items) }), 'duplicated', items.length)
    },

    deleteFiles(items: Files) {
      if (items.length === 0) return
      openDeleteFilesConfirm(items, async (alsoDeleteNotes) => {
        const change = deleteFiles({ ids: idsOf(items), alsoDeleteNotes })
        if (await announceChange(change, 'delete-success', items.length)) clearSelection()
      })
    },

    /** The root is the empty path. */
    async moveFiles(ids: string[], path: string) {
      const folderId = folderIdForPath(allFolders, path)
      // The folder of a breadcrumb may have been deleted: the files would move to the root.
      if (ids.length === 0 || (path && !folderId)) return
      if (await announceChange(moveFiles({ ids, folderId }), 'moved', ids.length)) clearSelection()
    },

    renameFolder(id: string, name: string) {
      if (name.includes('/')) RootStore.Get(ToastPlugin).error(t('folder-name-slash'))
      else void announceChange(renameFolder({ id, name }), 'renamed')
    },

    moveFolder: (id: string, newParentPath: string) =>
      announceChange(moveFolder({ id, newParentPath }), 'moved'),

    deleteFolder: (folder: ResourceFolder) =>
      showTipsDialog({
        title: t('delete'),
        content: t('delete-folder-confirm'),
        onConfirm: () => void removeFolder(folder),
      }),
  }
}
