import { useEffect, useRef, useState } from 'react'
import type { BlogHome, BlogHomeInput, BlogPostSummary } from '../../contracts/publishing/blog.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { BlogLink, showNewPosts, useAddress } from './address.tsx'
import { filterPath, postPath } from './blogLinks.ts'

const RemovePostDialog = onDemand(async () => (await import('./owner/RemovePostDialog.tsx')).RemovePostDialog)

interface BlogPostsProps {
  slug: string
  home: BlogHome
  input: BlogHomeInput
  /** Called before an owner's dialog opens. */
  onManage: () => void
  onPostRemoved: (token: string) => Promise<unknown>
}

export function BlogPosts({ slug, home, input, onManage, onPostRemoved }: BlogPostsProps) {
  const { t } = useTranslation()
  const { search } = useAddress()
  const [removed, setRemoved] = useState({ token: '', isOpen: false })
  const { posts, totalPages, canManage } = home
  // Beyond the last page, the service answers with that one.
  const page = Math.min(input.page, totalPages)
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => showNewPosts(list.current), [])
  const remove = (token: string) => {
    onManage()
    setRemoved({ token, isOpen: true })
  }
  return (
    <div ref={list} className="blog-posts public-blog-posts">
      {posts.length === 0 && (
        <p className="blog-nothing">{t(input.query ? 'no-results' : 'no-profile-posts')}</p>
      )}
      {posts.map((post) => (
        <BlogPost
          key={post.token}
          slug={slug}
          post={post}
          onRemove={canManage ? () => remove(post.token) : undefined}
        />
      ))}
      {totalPages > 1 && (
        <nav className="blog-pagination" aria-label={`${page} / ${totalPages}`}>
          {page > 1 && (
            <BlogLink
              rel="prev"
              className="blog-quiet-link"
              href={filterPath(slug, search, { page: page - 1 })}
            >
              <span className="text-arrow">←</span> {t('previous-page')}
            </BlogLink>
          )}
          <span>
            {page} / {totalPages}
          </span>
          {page < totalPages && (
            <BlogLink
              rel="next"
              className="blog-quiet-link"
              href={filterPath(slug, search, { page: page + 1 })}
            >
              {t('next-page')} <span className="text-arrow">→</span>
            </BlogLink>
          )}
        </nav>
      )}
      {canManage && (
        <RemovePostDialog
          key={removed.token}
          isOpen={removed.isOpen}
          onOpenChange={() => setRemoved({ ...removed, isOpen: false })}
          token={removed.token}
          onRemoved={() => onPostRemoved(removed.token)}
        />
      )}
    </div>
  )
}

interface BlogPostProps {
  slug: string
  post: BlogPostSummary
  /** Only for the owner. */
  onRemove?: () => void
}

function BlogPost({ slug, post, onRemove }: BlogPostProps) {
  const { t } = useTranslation()
  const { search } = useAddress()
  const { token, title, excerpt, publishedAt, tags } = post
  const published = new Date(publishedAt)
  // The link covers the whole card, below the other controls.
  const link = (text: string) => (
    <BlogLink className="blog-post-link" href={postPath(slug, token)}>
      {text}
    </BlogLink>
  )
  return (
    <article className={`blog-post ${post.type === 'QUENZ' ? 'is-quenz' : 'is-article'}`}>
      <p className="blog-post-facts">
        <time dateTime={published.toISOString()}>{formatDay(published, 'longDay')}</time> ·{' '}
        {t('reading-minutes', { count: post.readingMinutes })}
        {onRemove && (
          <IconButton
            icon="solar:minus-circle-linear"
            tooltip="remove-from-profile"
            containerSize={36}
            onClick={onRemove}
          />
        )}
      </p>
      {title && <h2 dir="auto">{link(title)}</h2>}
      <p dir="auto" className="blog-excerpt">
        {title ? excerpt : link(excerpt || t('untitled'))}
      </p>
      {tags.length > 0 && (
        <p className="blog-post-tags">
          {tags.map(({ path, name }) => (
            <BlogLink key={path} className="blog-quiet-link" href={filterPath(slug, search, { tag: path })}>
              <bdi>#{name}</bdi>
            </BlogLink>
          ))}
        </p>
      )}
    </article>
  )
}
