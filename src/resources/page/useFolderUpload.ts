import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { DroppedFile } from '../../attachments/uploads/readDroppedFiles.ts'
import { joinFolderPath, parentFolderPath } from '../../contracts/files/resource.ts'
import { createLimiter } from '../../platform/createLimiter.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { refusalOf } from '../browser/announceChange.ts'
import { announceRefused, type Refused } from '../data/announceRefused.ts'
import { newOptimisticId } from '../data/optimisticIds.ts'
import { useCreateFolder } from '../data/resourceFolders.ts'
import { showUploadCount } from '../data/showUploadCount.ts'
import { uploadKey, useUploadAttachments } from '../data/useUploadAttachments.ts'
import { withoutUploaded } from '../data/withoutUploaded.ts'

/** A folder that is dropped twice in a row would not find what the first upload has yet to store. */
const inTurn = createLimiter(1)

interface Target {
  id: string | null
  path: string
}

type UploadCount = ReturnType<typeof showUploadCount>

/** Uploads files into a folder, and creates the folders in which they were dropped. */
export function useFolderUpload() {
  const client = useQueryClient()
  const { tree } = useApi().resourceFolder
  const { upload, isUploading } = useUploadAttachments()
  const { mutateAsync: createFolder } = useCreateFolder()
  const { t } = useTranslation()
  // As one change, so that closing the page asks first until the last folder is there.
  const { mutateAsync: asOneUpload } = useMutation({
    mutationKey: uploadKey,
    mutationFn: (begin: () => Promise<void>) => begin(),
  })

  async function uploadInto({ id, path }: Target, files: DroppedFile[], progress: UploadCount) {
    // Until they are there, nobody knows the id of the open folder. If the service can't be reached, the uploads say so.
    const folders = await client.ensureQueryData(tree.queryOptions()).catch(() => [])
    const known = new Map<string, string | null | undefined>([['', null]])
    for (const folder of folders) known.set(folder.path, folder.id)
    // It may have been renamed while another upload went first.
    if (id) known.set(path, id)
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
    let repeated = 0
    for (const [folder, group] of Map.groupBy(files, (dropped) => dropped.folder)) {
      const target = await folderAt(folder ? joinFolderPath(path, folder) : path)
      // A folder that is refused must not keep the others from coming.
      if (target === undefined) continue
      const chosen = group.flatMap(({ file }) => file ?? [])
      const missing = chosen.length > 0 ? await withoutUploaded(chosen, target) : []
      repeated += chosen.length - missing.length
      progress.count(chosen.length - missing.length)
      await upload(missing, target, progress.count)
    }
    progress.end()
    if (repeated > 0) RootStore.Get(ToastPlugin).success(t('files-uploaded-before', { count: repeated }))
    announceRefused(refused)
  }
  return {
    uploadInto(target: Target, files: DroppedFile[]) {
      const progress = showUploadCount(files.filter(({ file }) => file).length)
      const begin = () => uploadInto(target, files, progress)
      return asOneUpload(() => (files.some(({ folder }) => folder) ? inTurn(begin) : begin()))
    },
    isUploading,
  }
}
