import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import type { DroppedFile } from '../../attachments/uploads/readDroppedFiles.ts'
import { joinFolderPath, parentFolderPath } from '../../contracts/files/resource.ts'
import { createLimiter } from '../../platform/createLimiter.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { forNewFolders, waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { formatFirst } from '../../texts/formatList.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { refusalOf } from '../browser/announceChange.ts'
import { announceRefused, type Refused } from '../data/announceRefused.ts'
import { newOptimisticId } from '../data/optimisticIds.ts'
import { useCreateFolder } from '../data/resourceFolders.ts'
import { showUploadCount } from '../data/showUploadCount.ts'
import { isForNextVisit, uploadKey, useUploadAttachments } from '../data/useUploadAttachments.ts'
import { withoutUploaded } from '../data/withoutUploaded.ts'

/** A folder that is dropped twice in a row would not find what the first upload has yet to store. */
const inTurn = createLimiter(1)

/** A file that an earlier visit has left on the device has an id there. */
type ChosenFile = DroppedFile & { id?: string }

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

  async function uploadInto({ id, path }: Target, files: ChosenFile[], progress: UploadCount) {
    // Another device may have created some since, which would then be refused.
    if (files.some(({ folder }) => folder)) {
      await client.fetchQuery({ ...tree.queryOptions(), staleTime: 0 }).catch(() => undefined)
    }
    // Until they are there, nobody knows the id of the open folder. If the service can't be reached, the uploads say so.
    const folders = await client.ensureQueryData(tree.queryOptions()).catch(() => [])
    const known = new Map<string, string | null | undefined>([['', null]])
    for (const folder of folders) known.set(folder.path, folder.id)
    // It may have been renamed while another upload went first.
    if (id) known.set(path, id)
    const refused: Refused[] = []
    let hasSessionEnded = false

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
        if (isForNextVisit(error)) hasSessionEnded = true
        else refused.push({ name, reason: refusalOf(error) })
        return undefined
      }
    }
    const leftOut: { files: File[]; folderId: string | null }[] = []
    for (const [folder, group] of Map.groupBy(files, (dropped) => dropped.folder)) {
      const wanted = folder ? joinFolderPath(path, folder) : path
      const target = await folderAt(wanted)
      // A folder that is refused must not keep the others from coming.
      if (target === undefined) {
        if (hasSessionEnded) keepForNextVisit(wanted, group)
        // After a lost connection, they wait on.
        else if (refused.every(({ reason }) => reason)) forgetKept(group)
        continue
      }
      const chosen = group.flatMap(({ file }) => file ?? [])
      // Single files are chosen on purpose, also for a second time.
      const missing = folder ? await withoutUploaded(chosen, target) : chosen
      const uploaded = chosen.filter((file) => !missing.includes(file))
      if (uploaded.length > 0) leftOut.push({ files: uploaded, folderId: target })
      progress.count(uploaded.length)
      forgetKept(group.filter(({ file }) => file && uploaded.includes(file)))
      const kept = new Map(group.flatMap(({ file, id }) => (file && id ? [[file, id] as const] : [])))
      await upload(missing, target, progress.count, kept)
    }
    progress.end()
    if (leftOut.length > 0) {
      const names = leftOut.flatMap((group) => group.files.map(({ name }) => name))
      RootStore.Get(ToastPlugin).success(
        t('files-uploaded-before', { files: formatFirst(names) }),
        async () => {
          for (const group of leftOut) await upload(group.files, group.folderId)
        },
        'upload-too',
      )
    }
    announceRefused(refused)
  }

  function begin(target: Target, files: ChosenFile[]) {
    const progress = showUploadCount(files.filter(({ file }) => file).length)
    const upload = () => uploadInto(target, files, progress)
    return asOneUpload(() => (files.some(({ folder }) => folder) ? inTurn(upload) : upload()))
  }

  const uploadKept = useEffectEvent(async () => {
    const kept = await waitingFiles.take(forNewFolders)
    if (kept.length === 0) return
    // Without a connection, they wait for the visit after this one.
    await client.fetchQuery(tree.queryOptions())
    const files = kept.map(({ id, file, folder = '' }) => ({ id, file, folder }))
    await begin({ id: null, path: '' }, files)
  })
  useEffect(() => {
    uploadKept().catch((error) => console.warn('Kept folders were not uploaded:', error))
  }, [])

  return { uploadInto: begin, isUploading }
}

/** Their folder could not be created, as the session has ended. */
function keepForNextVisit(folder: string, files: readonly ChosenFile[]) {
  for (const { file, id = randomUuid() } of files) {
    if (file) waitingFiles.add({ id, noteId: forNewFolders, file, folder })
  }
}

function forgetKept(files: readonly ChosenFile[]) {
  for (const { id } of files) if (id) void waitingFiles.remove(id)
}
