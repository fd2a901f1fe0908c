import { useMutation } from '@tanstack/react-query'
import type { BlogProfile } from '../../contracts/publishing/blog.ts'
import { signInPath } from '../../platform/bootPath.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { forgetBlogHomes } from '../../transport/publicBlog.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { blogPath } from './blogLinks.ts'

interface FollowButtonProps {
  slug: string
  profile: Pick<BlogProfile, 'isFollowing' | 'readerId'>
  onChange: (change: Pick<BlogProfile, 'isFollowing' | 'followerCount'>) => void
}

/** Optimistic. A failure redirects to the sign-in page, and from there back to the blog. */
export function FollowButton({ slug, profile, onChange }: FollowButtonProps) {
  const { t } = useTranslation()
  const { blog } = useApiClient()
  const follow = useMutation({
    // One after the other: the last press counts, not the last answer.
    scope: { id: 'follow' },
    mutationFn: (isWanted: boolean) =>
      (isWanted ? blog.follow : blog.unfollow).mutate({ slug, readerId: profile.readerId }),
    onSuccess(answer) {
      forgetBlogHomes()
      onChange(answer)
    },
    // Without a connection, the reader would lose the page to the browser's error.
    onError: () => navigator.onLine && window.location.assign(signInPath(blogPath(slug))),
    meta: { isQuiet: true },
  })
  const isFollowing = follow.isPending ? follow.variables : profile.isFollowing

  return (
    <Button
      variant={isFollowing ? 'secondary' : 'primary'}
      aria-pressed={isFollowing}
      startContent={<Icon icon={isFollowing ? 'tabler:check' : 'tabler:plus'} width={16} />}
      onClick={() => follow.mutate(!isFollowing)}
    >
      {t(isFollowing ? 'followed' : 'follow')}
    </Button>
  )
}
