import { useEffect, useState } from 'react'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { screenOnDemand } from '../../ui/screenOnDemand.tsx'
import { openAddress, useAddress } from './address.tsx'
import { blogPath, postPath } from './blogLinks.ts'

const PublicBlogPage = screenOnDemand(async () => (await import('./PublicBlogPage.tsx')).PublicBlogPage)
const BlogPostPage = screenOnDemand(async () => (await import('./post/BlogPostPage.tsx')).BlogPostPage)
const OwnerStage = onDemand(async () => (await import('./owner/OwnerStage.tsx')).OwnerStage)

/** Public blogs and their posts. They need no session, and load without the application's code. */
export function BlogPages() {
  const [isManaging, setManaging] = useState(false)
  return (
    <UiKitProvider>
      <PageAtAddress onManage={() => setManaging(true)} />
      {isManaging && <OwnerStage />}
    </UiKitProvider>
  )
}

const today = /^\/@([^/]+)(?:\/n\/([^/]+))?\/*$/
/** Legacy path, which redirects. */
const former = /^\/blog\/@?([^/]+)(?:\/([^/]+))?\/*$/

function PageAtAddress({ onManage }: { onManage: () => void }) {
  const { pathname, search } = useAddress()
  const [, oldSlug, oldToken] = former.exec(pathname) ?? []
  if (oldSlug) {
    return <Redirect to={(oldToken ? postPath(oldSlug, oldToken) : blogPath(oldSlug)) + search} />
  }
  const [, slug, token] = today.exec(pathname) ?? []
  if (!slug) return <Redirect to="/" />
  if (token) return <BlogPostPage slug={slug.toLowerCase()} token={token} onManage={onManage} />
  return <PublicBlogPage onManage={onManage} />
}

function Redirect({ to }: { to: string }) {
  useEffect(() => {
    // The application needs a full page load: it starts its own session.
    if (to === '/') window.location.replace(to)
    else openAddress(to, { replace: true })
  }, [to])
  return null
}
