import type { BlogColorMode } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { BlogLink } from './address.tsx'
import { BlogColorToggle } from './BlogColorToggle.tsx'
import { blogPath } from './blogLinks.ts'
import { feedUrl } from './feedUrl.ts'

interface BlogBarProps {
  slug: string
  title: string
  color: BlogColorMode
  onColorChange: (color: BlogColorMode) => void
  /** Only for the owner. */
  onOpenSettings?: () => void
}

export function BlogBar({ slug, title, color, onColorChange, onOpenSettings }: BlogBarProps) {
  const { t } = useTranslation()
  return (
    <nav className="blog-bar" aria-label={title}>
      <BlogLink className="blog-name" href={blogPath(slug)} isHead>
        <bdi className="block truncate">{title}</bdi>
      </BlogLink>
      <a className="blog-quiet-link" href={feedUrl(slug, 'rss.xml')}>
        RSS
      </a>
      <a className="blog-quiet-link" href="#about">
        {t('about-blog')}
      </a>
      <BlogColorToggle value={color} onChange={onColorChange} />
      {onOpenSettings && (
        <IconButton
          icon="hugeicons:settings-01"
          tooltip="blog-settings"
          containerSize={40}
          onClick={onOpenSettings}
        />
      )}
    </nav>
  )
}
