import { useState } from 'react'
import type { BlogProfile } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { forgetBlogHomes } from '../../transport/publicBlog.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { blogPath, signInPath } from './blogLinks.ts'

interface FollowButtonProps {
  slug: string
  profile: Pick<BlogProfile, 'isFollowing'>
  onChange: (change: Pick<BlogProfile, 'isFollowing' | 'followerCount'>) => void
}

/** Shows the new state at once. Without a session, it leads to the sign-in and back. */
export function FollowButton({ slug, profile, onChange }: FollowButtonProps) {
  const { t } = useTranslation()
  const { blog } = useApiClient()
  /** What was asked for and not answered yet. */
  const [pending, setPending] = useState<boolean>()
  const isFollowing = pending ?? profile.isFollowing

  async function toggle() {
    const wanted = !isFollowing
    setPending(wanted)
    try {
      onChange(await (wanted ? blog.follow : blog.unfollow).mutate({ slug }))
      forgetBlogHomes()
    } catch {
      window.location.assign(signInPath(blogPath(slug)))
    }
    // A second press has asked for the opposite meanwhile.
    setPending((latest) => (latest === wanted ? undefined : latest))
  }

  return (
    <Button
      variant={isFollowing ? 'secondary' : 'primary'}
      aria-pressed={isFollowing}
      startContent={<Icon icon={isFollowing ? 'tabler:check' : 'tabler:plus'} width={16} />}
      onClick={toggle}
    >
      {t(isFollowing ? 'followed' : 'follow')}
    </Button>
  )
}
