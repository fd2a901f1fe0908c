import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { postFile } from '../../attachments/uploads/postFile.ts'
import { isFileRefused, uploadErrorMessage } from '../../attachments/uploads/uploadErrorMessage.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { forResources, waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { translations } from '../../texts/translations.ts'
import { trackEvent } from '../../transport/analytics.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { isUnauthorized } from '../../transport/queryClient.ts'
import { ownsDevice } from '../../transport/session/deviceOwner.ts'
import { announceRefused } from './announceRefused.ts'
import { useMoveAttachments } from './attachments.ts'
import { useResourceCache } from './useResourceChange.ts'

export const uploadKey = [['attachment', 'upload']]

/** Whether the session has ended. What is missing is kept on the device, and uploaded when its user next visits this page. */
export const isForNextVisit = (error: unknown) => isUnauthorized(error) || !ownsDevice()

interface Batch {
  /** Each with the id under which the service stores it, and the device if the session has ended. */
  files: { id: string; file: File }[]
  folderId: string | null
  /** Called after each file, also if it was refused. */
  onFile?: () => void
}

/** Uploads files, into a folder if one is given. */
export function useUploadAttachments() {
  const client = useQueryClient()
  const cache = useResourceCache()
  const { mutateAsync: moveLater } = useMoveAttachments()
  const { mutateAsync } = useMutation({
    mutationKey: uploadKey,
    async mutationFn({ files, folderId, onFile }: Batch) {
      const outcomes = await Promise.allSettled(
        files.map(async ({ id: fileId, file }) => {
          // A folder that is still being created gets its files afterwards.
          const wanted = folderId && cache.viewId(folderId)
          const stored = await postFile(file, {
            id: fileId,
            lastModified: String(file.lastModified),
            ...(wanted && { folderId: wanted }),
          })
            .finally(onFile)
            .catch((error) => {
              if (isForNextVisit(error))
                waitingFiles.add({ id: fileId, noteId: forResources, file, folderId })
              if (isFileRefused(error)) void waitingFiles.remove(fileId)
              throw error
            })
          void waitingFiles.remove(fileId)
          return wanted && stored.folderId !== wanted ? stored.id : undefined
        }),
      )
      const stored = outcomes.filter((outcome) => outcome.status === 'fulfilled')
      const refused = outcomes.flatMap((outcome, index) =>
        outcome.status === 'rejected'
          ? { name: files[index]?.file.name ?? '', reason: uploadErrorMessage(outcome.reason) }
          : [],
      )
      const unmoved = stored.flatMap(({ value }) => value ?? [])
      if (unmoved.length > 0) {
        const message = translations.t('uploaded-to-top')
        await moveLater({ ids: unmoved, folderId }).catch(() => RootStore.Get(ToastPlugin).error(message))
      }
      if (stored.length > 0) {
        reloadFileLists(client)
        trackEvent('feature_used', { feature_id: 'resources' })
      }
      announceRefused(refused)
      return stored.length
    },
  })

  const uploadKept = useEffectEvent(async () => {
    const kept = await waitingFiles.take(forResources)
    for (const [folderId = null, files] of Map.groupBy(kept, (file) => file.folderId))
      await mutateAsync({ files, folderId })
  })
  useEffect(() => {
    uploadKept().catch((error) => console.warn('Kept files were not uploaded:', error))
  }, [])

  return {
    /** Resolves to the number of files that were stored. `kept` has the ids of those that the device has from an earlier visit. */
    async upload(
      chosen: Iterable<File | null | undefined>,
      folderId: string | null = null,
      onFile?: () => void,
      kept?: ReadonlyMap<File, string>,
    ): Promise<number> {
      const files = [...chosen].flatMap((file) =>
        file instanceof File ? { id: kept?.get(file) ?? randomUuid(), file } : [],
      )
      return files.length > 0 ? mutateAsync({ files, folderId, onFile }) : 0
    },
    /** Includes uploads that were started before the page was last left. */
    isUploading: useIsMutating({ mutationKey: uploadKey }) > 0,
  }
}
