import type { BlogProfile } from '../../contracts/publishing/blog.ts'
import { avatarUrl } from '../../people/avatars/avatarUrl.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { FollowButton } from './FollowButton.tsx'

interface BlogHeaderProps {
  slug: string
  profile: BlogProfile
  onFollowChange: (change: Pick<BlogProfile, 'isFollowing' | 'followerCount'>) => void
}

export function BlogHeader({ slug, profile, onFollowChange }: BlogHeaderProps) {
  const { t } = useTranslation()
  const { author, username, showAvatar, showName, followerCount, followingCount } = profile
  return (
    <header className="blog-head">
      {showAvatar && author.image && (
        <img src={avatarUrl(author.image)} alt="" width="72" height="72" className="blog-portrait" />
      )}
      <p className="blog-byline">
        {showName && (
          <>
            <bdi>{author.name}</bdi> ·{' '}
          </>
        )}
        <bdi>@{username}</bdi>
      </p>
      <h1>
        <bdi>{profile.title}</bdi>
      </h1>
      {profile.description && (
        <p className="blog-introduction">
          <bdi>{profile.description}</bdi>
        </p>
      )}
      <div className="blog-follows">
        <span>
          <strong>{followerCount}</strong> {t('followers', { count: followerCount })}
        </span>
        <span>
          <strong>{followingCount}</strong> {t('following-count', { count: followingCount })}
        </span>
        {!profile.isOwner && <FollowButton slug={slug} profile={profile} onChange={onFollowChange} />}
      </div>
    </header>
  )
}
