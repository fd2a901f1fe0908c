import { useMutation } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import { reloadFileLists } from '../../transport/fileLists.ts'

/** Gives a file a link, changes that, or withdraws it. */
export const useShareResource = () =>
  useMutation(useApi().resourceShare.share.mutationOptions({ onSettled: () => reloadFileLists() }))
