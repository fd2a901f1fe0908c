import { useEffect, useState } from 'react'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { screenOnDemand } from '../../ui/screenOnDemand.tsx'
import { openAddress, useAddress } from './address.tsx'

const PublicBlogPage = screenOnDemand(async () => (await import('./PublicBlogPage.tsx')).PublicBlogPage)
const BlogPostPage = screenOnDemand(async () => (await import('./post/BlogPostPage.tsx')).BlogPostPage)
const OwnerStage = onDemand(async () => (await import('./owner/OwnerStage.tsx')).OwnerStage)

/** Public blogs and their posts. Whoever reads them needs no session, and loads no application. */
export function BlogPages() {
  const [isManaging, setManaging] = useState(false)
  return (
    <UiKitProvider>
      <PageAtAddress onManage={() => setManaging(true)} />
      {isManaging && <OwnerStage />}
    </UiKitProvider>
  )
}

function PageAtAddress({ onManage }: { onManage: () => void }) {
  const { pathname, search } = useAddress()
  const [, form, slug, token] = /^\/(@|blog\/@?)([^/]+)(?:(?:\/n)?\/([^/]+))?\/*$/.exec(pathname) ?? []
  if (!slug) return <Redirect to="/" />
  // Older links have this form.
  if (form !== '@') return <Redirect to={`/@${slug}${token ? `/n/${token}` : ''}${search}`} />
  if (token) return <BlogPostPage slug={slug.toLowerCase()} token={token} onManage={onManage} />
  return <PublicBlogPage onManage={onManage} />
}

function Redirect({ to }: { to: string }) {
  useEffect(() => {
    // The application is another document, with a session of its own.
    if (to === '/') window.location.replace(to)
    else openAddress(to, { replace: true })
  }, [to])
  return null
}
