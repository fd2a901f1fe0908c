import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { postFile } from '../../attachments/uploads/postFile.ts'
import { uploadErrorMessage } from '../../attachments/uploads/uploadErrorMessage.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { forResources, waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { translations } from '../../texts/translations.ts'
import { trackEvent } from '../../transport/analytics.ts'
import { useApiClient } from '../../transport/api.tsx'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { isUnauthorized } from '../../transport/queryClient.ts'
import { announceRefused } from './announceRefused.ts'
import { useMoveAttachments } from './attachments.ts'
import { useResourceCache } from './useResourceChange.ts'

const mutationKey = [['attachment', 'upload']]

interface Batch {
  files: File[]
  folderId: string | null
  /** Called after each file, also if it was refused. */
  onFile?: () => void
}

/** Keeps a file that came after the end of the session. Its user's next visit to this page uploads it. */
const keepFile = (file: File, folderId: string | null) =>
  waitingFiles.add({ id: randomUuid(), noteId: forResources, file, folderId })

/** Uploads files, into a folder if one is given. */
export function useUploadAttachments() {
  const client = useQueryClient()
  const moveNow = useMoveNow()
  const { mutateAsync: moveLater } = useMoveAttachments()
  const { mutateAsync } = useMutation({
    mutationKey,
    async mutationFn({ files, folderId, onFile }: Batch) {
      const outcomes = await Promise.allSettled(
        files.map(async (file) => {
          const { id } = await postFile(file)
            .finally(onFile)
            .catch((error) => {
              if (isUnauthorized(error)) keepFile(file, folderId)
              throw error
            })
          return id && folderId && !(await moveNow(id, folderId)) ? id : undefined
        }),
      )
      const stored = outcomes.filter((outcome) => outcome.status === 'fulfilled')
      const refused = outcomes.flatMap((outcome, index) =>
        outcome.status === 'rejected'
          ? { name: files[index]?.name ?? '', reason: uploadErrorMessage(outcome.reason) }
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
    for (const [folderId = null, group] of Map.groupBy(kept, (file) => file.folderId)) {
      await mutateAsync({ files: group.map(({ file }) => file), folderId })
      for (const { id } of group) void waitingFiles.remove(id)
    }
  })
  useEffect(() => {
    uploadKept().catch((error) => console.warn('Kept files were not uploaded:', error))
  }, [])

  return {
    /** Resolves to the number of files that were stored. */
    async upload(
      chosen: Iterable<File | null | undefined>,
      folderId: string | null = null,
      onFile?: () => void,
    ): Promise<number> {
      const files = [...chosen].filter((file) => file instanceof File)
      return files.length > 0 ? mutateAsync({ files, folderId, onFile }) : 0
    },
    /** Includes uploads that were started before the page was last left. */
    isUploading: useIsMutating({ mutationKey }) > 0,
  }
}

/** Returns a function that moves a new file into its folder, or resolves to false. */
function useMoveNow() {
  const { attachment } = useApiClient()
  const cache = useResourceCache()
  return async (id: string, folderId: string) => {
    try {
      await attachment.move.mutate({ ids: [id], folderId: cache.resolve(folderId) })
      return true
    } catch {
      // The folder may still wait for its creation.
      return false
    }
  }
}
