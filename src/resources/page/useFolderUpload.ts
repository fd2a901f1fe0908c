import { joinFolderPath, parentFolderPath, type ResourceFolder } from '../../contracts/files/resource.ts'
import { newOptimisticId } from '../data/optimisticIds.ts'
import { useCreateFolder } from '../data/resourceFolders.ts'
import { useUploadAttachments } from '../data/useUploadAttachments.ts'
import type { DroppedFile } from './readDroppedFiles.ts'

/** Uploads files into a folder, and creates the folders in which they were dropped. */
export function useFolderUpload(allFolders: readonly ResourceFolder[]) {
  const { upload, isUploading } = useUploadAttachments()
  const { mutateAsync: createFolder } = useCreateFolder()

  async function uploadInto({ id, path }: { id: string | null; path: string }, files: DroppedFile[]) {
    const known = new Map<string, string | null>(allFolders.map((folder) => [folder.path, folder.id]))
    known.set(path, id)

    async function folderAt(wanted: string): Promise<string | null> {
      const found = known.get(wanted)
      if (found !== undefined) return found
      const parentPath = parentFolderPath(wanted)
      await folderAt(parentPath)
      const name = wanted.slice(parentPath ? parentPath.length + 1 : 0)
      const created = await createFolder({ name, parentPath, optimisticId: newOptimisticId() })
      known.set(wanted, created.id)
      return created.id
    }
    let failure: unknown
    for (const [folder, group] of Map.groupBy(files, (dropped) => dropped.folder)) {
      const target = folder ? joinFolderPath(path, folder) : path
      try {
        await upload(
          group.map(({ file }) => file),
          await folderAt(target),
        )
      } catch (error) {
        // A folder that is refused must not keep the others from coming.
        failure = error
      }
    }
    if (failure) throw failure
  }
  return { uploadInto, isUploading }
}
