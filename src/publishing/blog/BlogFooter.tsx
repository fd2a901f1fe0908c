import type { BlogProfile } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { feedUrl } from './feedUrl.ts'

export function BlogFooter({ slug, profile }: { slug: string; profile: BlogProfile }) {
  const { t } = useTranslation()
  const { title, description, links } = profile
  return (
    <footer className="blog-footer" id="about">
      <h2>{t('about-title', { title })}</h2>
      {description && <p dir="auto">{description}</p>}
      <ul>
        {links.map(({ label, url }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two links may be the same
          <li key={index}>
            <a className="blog-quiet-link" href={url} target="_blank" rel="noreferrer">
              <bdi>{label}</bdi>
            </a>
          </li>
        ))}
        <li>
          <a className="blog-quiet-link" href={feedUrl(slug, 'rss.xml')}>
            RSS
          </a>
        </li>
        <li>
          <a className="blog-quiet-link" href={feedUrl(slug, 'sitemap.xml')}>
            Sitemap
          </a>
        </li>
      </ul>
      {!profile.hidePoweredBy && (
        <a className="blog-quiet-link" href="/">
          <img src="/logo.png" alt="" width="20" height="20" />
          {t('published-with-quenzo')}
        </a>
      )}
    </footer>
  )
}
