import type { BlogProfile } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { PublicSeoHead } from '../pages/PublicSeoHead.tsx'
import { blogPath } from './blogLinks.ts'
import { feedUrl } from './feedUrl.ts'

/** Meta tags for search engines and link previews. */
export function BlogSeoHead({ slug, profile }: { slug: string; profile: BlogProfile }) {
  const { t } = useTranslation()
  const { author, showAvatar, showName, updatedAt } = profile
  const title = profile.seoTitle || profile.title
  const description =
    profile.seoDescription ||
    profile.description ||
    t('author-quenzo-blog', { name: showName ? author.name : profile.title })
  const canonical = window.location.origin + blogPath(slug)
  return (
    <PublicSeoHead
      title={title}
      description={description}
      canonical={canonical}
      image={showAvatar && author.image ? apiUrl(author.image) : undefined}
      author={showName ? author.name : undefined}
      modifiedAt={new Date(updatedAt).toISOString()}
      feedUrl={feedUrl(slug, 'rss.xml')}
      jsonLd={{
        '@context': 'https://schema.org',
        '@type': 'Blog',
        name: title,
        description,
        url: canonical,
        author: showName ? { '@type': 'Person', name: author.name } : undefined,
      }}
    />
  )
}
