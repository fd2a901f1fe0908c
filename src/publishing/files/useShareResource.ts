import { useMutation } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import { reloadFileLists } from '../../transport/fileLists.ts'

/** Creates, changes or revokes the link of a file. The dialog reports failures. */
export const useShareResource = () =>
  useMutation(
    useApi().resourceShare.share.mutationOptions({
      onSettled: () => reloadFileLists(),
      meta: { isQuiet: true },
    }),
  )
