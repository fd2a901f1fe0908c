import type { DroppedFile } from '../../attachments/uploads/readDroppedFiles.ts'
import { joinFolderPath, parentFolderPath, type ResourceFolder } from '../../contracts/files/resource.ts'
import { refusalOf } from '../browser/announceChange.ts'
import { announceRefused, type Refused } from '../data/announceRefused.ts'
import { newOptimisticId } from '../data/optimisticIds.ts'
import { useCreateFolder } from '../data/resourceFolders.ts'
import { showUploadCount } from '../data/showUploadCount.ts'
import { useUploadAttachments } from '../data/useUploadAttachments.ts'

/** Uploads files into a folder, and creates the folders in which they were dropped. */
export function useFolderUpload(allFolders: readonly ResourceFolder[]) {
  const { upload, isUploading } = useUploadAttachments()
  const { mutateAsync: createFolder } = useCreateFolder()

  async function uploadInto({ id, path }: { id: string | null; path: string }, files: DroppedFile[]) {
    const known = new Map<string, string | null | undefined>(
      allFolders.map((folder) => [folder.path, folder.id]),
    )
    known.set(path, id)
    const refused: Refused[] = []

    /** Undefined for a folder that was refused, or is inside of one. */
    async function folderAt(wanted: string): Promise<string | null | undefined> {
      if (known.has(wanted)) return known.get(wanted)
      const parentPath = parentFolderPath(wanted)
      const hasParent = (await folderAt(parentPath)) !== undefined
      const created = hasParent ? await create(wanted, parentPath) : undefined
      known.set(wanted, created)
      return created
    }
    async function create(wanted: string, parentPath: string): Promise<string | undefined> {
      const name = wanted.slice(parentPath ? parentPath.length + 1 : 0)
      try {
        return (await createFolder({ name, parentPath, optimisticId: newOptimisticId() })).id
      } catch (error) {
        refused.push({ name, reason: refusalOf(error) })
        return undefined
      }
    }
    const progress = showUploadCount(files.filter(({ file }) => file).length)
    for (const [folder, group] of Map.groupBy(files, (dropped) => dropped.folder)) {
      const target = await folderAt(folder ? joinFolderPath(path, folder) : path)
      // A folder that is refused must not keep the others from coming.
      if (target === undefined) continue
      await upload(
        group.map(({ file }) => file),
        target,
        progress.count,
      )
    }
    progress.end()
    announceRefused(refused)
  }
  return { uploadInto, isUploading }
}
