import type { PublicShareReply } from '../../../contracts/publishing/publicShare.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { BlogLink } from '../address.tsx'
import { postPath } from '../blogLinks.ts'

interface NeighbourPostsProps {
  slug: string
  posts: PublicShareReply['navigation']
}

/** The posts before and after this one. */
export function NeighbourPosts({ slug, posts }: NeighbourPostsProps) {
  const { t } = useTranslation()
  const { previous, next } = posts ?? {}
  if (!previous && !next) return null
  return (
    <nav className="neighbour-posts" aria-label={t('adjacent-articles')}>
      {previous && (
        <BlogLink className="neighbour-post" href={postPath(slug, previous.token)}>
          <small>
            <span className="text-arrow">←</span> {t('older-article')}
          </small>
          <bdi>{previous.title || t('untitled')}</bdi>
        </BlogLink>
      )}
      {next && (
        <BlogLink className="neighbour-post is-newer" href={postPath(slug, next.token)}>
          <small>
            {t('newer-article')} <span className="text-arrow">→</span>
          </small>
          <bdi>{next.title || t('untitled')}</bdi>
        </BlogLink>
      )}
    </nav>
  )
}
