import type { PublicShareReply } from '../../contracts/publishing/publicShare.ts'
import { useApiClient } from '../../transport/api.tsx'
import { useShare } from './useShare.ts'

interface SharedAddress {
  token: string
  /** Set if the note is opened as a post of this blog. */
  slug?: string
}

/** Loads a note by its link, or as a post of a blog. */
export function useSharedNote({ token, slug }: SharedAddress, initialPassword: string) {
  const { blog, note } = useApiClient()
  return useShare<PublicShareReply>({
    token,
    address: `${slug}/${token}`,
    initialPassword,
    load: (password) =>
      slug === undefined
        ? note.publicDetail.mutate({ shareEncryptedUrl: token, password })
        : blog.post.query({ slug, token, password }),
  })
}
