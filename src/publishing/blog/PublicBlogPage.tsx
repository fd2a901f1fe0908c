import '../pages/shareThemes.css'
import './blogThemes.css'
import './blog.css'
import { type ReactNode, useState } from 'react'
import type { BlogColorMode, BlogHomeInput, BlogSettings } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { parsePublicBlogPath } from '../../transport/publicBlogPath.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { useAddress } from './address.tsx'
import { BlogBar } from './BlogBar.tsx'
import { BlogFilters } from './BlogFilters.tsx'
import { BlogFooter } from './BlogFooter.tsx'
import { BlogHeader } from './BlogHeader.tsx'
import { BlogPosts } from './BlogPosts.tsx'
import { BlogSeoHead } from './BlogSeoHead.tsx'
import { useBlogColor } from './useBlogColor.ts'
import { usePublicBlog } from './usePublicBlog.ts'

const BlogSettingsDrawer = onDemand(async () => {
  const [{ BlogSettingsDrawer }, { loadOwnDrafts }] = await Promise.all([
    import('./owner/BlogSettingsDrawer.tsx'),
    import('./owner/loadOwnDrafts.ts'),
  ])
  await loadOwnDrafts()
  return BlogSettingsDrawer
})

/** A public blog with its header, filters and posts. */
export function PublicBlogPage({ onManage }: { onManage: () => void }) {
  const { pathname, search } = useAddress()
  const input = parsePublicBlogPath(pathname, search)
  return input ? (
    <BlogAtAddress key={JSON.stringify(input)} input={input} onManage={onManage} />
  ) : (
    <BlogPlaceholder color="light">
      <MissingBlog />
    </BlogPlaceholder>
  )
}

interface BlogAtAddressProps {
  input: BlogHomeInput
  onManage: () => void
}

function BlogAtAddress({ input, onManage }: BlogAtAddressProps) {
  const { slug } = input
  const { home, hasFailed, refetch, changeProfile, dropPost } = usePublicBlog(input)
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  /** Unsaved settings, for the preview. */
  const [draft, setDraft] = useState<BlogSettings>()
  const [color, setColor] = useBlogColor(slug, home?.profile?.colorMode)

  if (!home?.profile) {
    return (
      <BlogPlaceholder color={color}>
        {home || hasFailed ? (
          <MissingBlog onReload={home ? undefined : () => void refetch()} />
        ) : (
          <LoadingIcon size={28} />
        )}
      </BlogPlaceholder>
    )
  }

  const profile = { ...home.profile, ...draft }
  const shownColor = draft?.colorMode ?? color
  const openSettings = () => {
    onManage()
    setSettingsOpen(true)
  }
  const closeSettings = () => {
    setSettingsOpen(false)
    setDraft(undefined)
  }
  return (
    <ThemeProvider forcedTheme={shownColor}>
      <div className={`blog-page share-theme-${profile.theme} blog-color-${shownColor}`}>
        <BlogSeoHead slug={slug} profile={profile} />
        <BlogBar
          slug={slug}
          title={profile.title}
          color={shownColor}
          onColorChange={setColor}
          onOpenSettings={home.canManage ? openSettings : undefined}
        />
        <main>
          <BlogHeader slug={slug} profile={profile} onFollowChange={changeProfile} />
          <BlogFilters slug={slug} counts={home.counts} facets={home.facets} input={input} />
          <BlogPosts slug={slug} home={home} input={input} onManage={onManage} onPostRemoved={dropPost} />
        </main>
        <BlogFooter slug={slug} profile={profile} />
      </div>
      {home.canManage && (
        <BlogSettingsDrawer
          slug={slug}
          isOpen={isSettingsOpen}
          onOpenChange={closeSettings}
          onPreview={setDraft}
          onSaved={changeProfile}
        />
      )}
    </ThemeProvider>
  )
}

/** Shown without a blog. Uses the default theme of blogs, not that of the application. */
const BlogPlaceholder = ({ color, children }: { color: BlogColorMode; children: ReactNode }) => (
  <ThemeProvider forcedTheme={color}>
    <main className={`blog-placeholder share-theme-paper blog-color-${color}`}>{children}</main>
  </ThemeProvider>
)

/** `onReload` is set if the request failed, so that the blog may exist. */
function MissingBlog({ onReload }: { onReload?: () => void }) {
  const { t } = useTranslation()
  return (
    <>
      <h1>{t(onReload ? 'load-failed' : 'blog-not-public')}</h1>
      {onReload && (
        <>
          <p>{t('check-network-and-retry')}</p>
          <Button variant="primary" size="lg" onClick={onReload}>
            {t('reload')}
          </Button>
        </>
      )}
      <a className="blog-text-link" href="/">
        {t('back-to-quenzo')}
      </a>
    </>
  )
}
