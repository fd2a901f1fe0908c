import { type Attachment, parentFolderPath, type ResourceFolder } from '../../contracts/files/resource.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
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
import { useUndoDeletion } from '../data/useUndoDeletion.ts'
import { folderIdForPath, isSameOrInside } from './folderPaths.ts'
import { openDeleteFilesConfirm } from './openDeleteFilesConfirm.tsx'
import type { Resources } from './useResources.ts'

type Files = readonly Attachment[]
const idsOf = (items: Files) => items.map(({ id }) => id)

/** Commands on files and folders. Each shows a toast with its result. */
export function useResourceCommands(
  { allFolders, currentPath, currentFolderId, goToRoot }: Resources,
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
  const undoDeletion = useUndoDeletion()

  const movedTo = (path: string) => () =>
    t('moved-to', { folder: path ? path.slice(path.lastIndexOf('/') + 1) : t('resources') })

  async function removeFolder({ id, path }: ResourceFolder) {
    const isDone = await announceChange(
      deleteFolder({ id }),
      // The recycle bin has no folders, only their files.
      (gone) => t(gone?.fileIds.length ? 'now-in-trash' : 'delete-success'),
      { undo: (gone) => gone && (() => undoDeletion(gone)) },
    )
    if (!isDone) return
    if (isSameOrInside(path, currentPath)) goToRoot()
  }
  return {
    renameFile: (id: string, name: string) => announceChange(renameFile({ id, name }), 'renamed'),

    async duplicateFiles(items: Files) {
      if (items.length > 0)
        await announceChange(duplicate({ ids: idsOf(items) }), 'duplicated', { count: items.length })
    },

    deleteFiles(items: Files) {
      if (items.length === 0) return
      openDeleteFilesConfirm(items, async (alsoDeleteNotes) => {
        const fileIds = idsOf(items)
        const isDone = await announceChange(deleteFiles({ ids: fileIds, alsoDeleteNotes }), 'now-in-trash', {
          count: items.length,
          undo: (parts) => () => undoDeletion({ fileIds, noteIds: parts.flatMap(({ noteIds }) => noteIds) }),
        })
        if (isDone) clearSelection()
      })
    },

    /** The root is the empty path. Cut files come from a folder that may not be open any more. */
    async moveFiles(ids: string[], path: string, from = currentFolderId) {
      const folderId = folderIdForPath(allFolders, path)
      // The folder of a breadcrumb may have been deleted: the files would move to the root.
      if (ids.length === 0 || (path && !folderId)) return
      const isDone = await announceChange(moveFiles({ ids, folderId }), movedTo(path), {
        count: ids.length,
        undo: () => () => moveFiles({ ids, folderId: from }),
      })
      if (isDone) clearSelection()
    },

    renameFolder(id: string, name: string) {
      if (name.includes('/')) RootStore.Get(ToastPlugin).error(t('folder-name-slash'))
      else void announceChange(renameFolder({ id, name }), 'renamed')
    },

    moveFolder: ({ id, path }: Pick<ResourceFolder, 'id' | 'path'>, newParentPath: string) =>
      announceChange(moveFolder({ id, newParentPath }), movedTo(newParentPath), {
        undo: () => () => moveFolder({ id, newParentPath: parentFolderPath(path) }),
      }),

    deleteFolder: (folder: ResourceFolder) =>
      showTipsDialog({
        title: t('delete'),
        content: joinSentences(
          t('delete-folder-confirm', { folder: folder.name }),
          t('notes-still-show-files'),
        ),
        onConfirm: () => void removeFolder(folder),
      }),
  }
}
