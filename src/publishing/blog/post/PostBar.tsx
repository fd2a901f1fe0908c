import type { PostBlog } from '../../../contracts/publishing/publicShare.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { BlogLink } from '../address.tsx'
import { blogPath } from '../blogLinks.ts'

interface PostBarProps {
  blog: PostBlog
  /** Only for the owner. */
  onManage?: (action: 'edit' | 'remove') => void
  /** The editor covers the page once it has loaded. */
  isEditing: boolean
}

/** Link to the blog, and the owner's buttons. */
export function PostBar({ blog: { username, title }, onManage, isEditing }: PostBarProps) {
  const { t } = useTranslation()
  return (
    <nav className="post-bar" aria-label={title}>
      <BlogLink href={blogPath(username)}>
        <span className="line-clamp-2">
          <span className="text-arrow">←</span> {t('back-to-title', { title })}
        </span>
      </BlogLink>
      {onManage && (
        <>
          <IconButton
            icon="tabler:edit"
            tooltip="edit"
            containerSize={40}
            loading={isEditing}
            onClick={() => onManage('edit')}
          />
          <IconButton
            icon="solar:minus-circle-linear"
            tooltip="remove-from-profile"
            containerSize={40}
            onClick={() => onManage('remove')}
          />
        </>
      )}
      <BlogLink href={blogPath(username)}>
        <bdi>@{username}</bdi>
      </BlogLink>
    </nav>
  )
}
