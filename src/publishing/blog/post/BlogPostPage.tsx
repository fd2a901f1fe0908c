import '../../pages/sharedNote.css'
import '../../pages/shareThemes.css'
import '../blogThemes.css'
import './post.css'
import { useState } from 'react'
import type { PublicShareReply } from '../../../contracts/publishing/publicShare.ts'
import { idleTime } from '../../../platform/idleTime.ts'
import { forgetBlogHomes } from '../../../transport/publicBlog.ts'
import { ThemeProvider } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { onDemand } from '../../../ui/onDemand.tsx'
import { ArticleOutline } from '../../pages/ArticleOutline.tsx'
import { SharedArticle } from '../../pages/SharedArticle.tsx'
import { SharedContents } from '../../pages/SharedContents.tsx'
import { useSharedNote } from '../../pages/useSharedNote.ts'
import { BlogLink, openAddress, useAddress } from '../address.tsx'
import { blogPath } from '../blogLinks.ts'
import { useBlogColor } from '../useBlogColor.ts'
import { BackToTop } from './BackToTop.tsx'
import { KeptPlace } from './KeptPlace.tsx'
import { NeighbourPosts } from './NeighbourPosts.tsx'
import { PostBar } from './PostBar.tsx'

// Readers never load the owner's tools.
const PostEditor = onDemand(async () => (await import('../owner/PostEditor.tsx')).PostEditor)
const UnsentPostMark = onDemand(async () => (await import('../owner/UnsentPostMark.tsx')).UnsentPostMark)
const RemovePostDialog = onDemand(
  async () => (await import('../owner/RemovePostDialog.tsx')).RemovePostDialog,
)
// Below the text, so they load when the browser is idle.
const PublicBlogComments = onDemand(async () => {
  await idleTime()
  return (await import('./PublicBlogComments.tsx')).PublicBlogComments
})

interface BlogPostPageProps {
  slug: string
  token: string
  /** Called before an owner's dialog opens. */
  onManage: () => void
}

export function BlogPostPage({ slug, token, onManage }: BlogPostPageProps) {
  const { searchParams } = useAddress()
  const share = useSharedNote({ token, slug }, searchParams.get('password') ?? '')
  const [managing, setManaging] = useState<'edit' | 'remove'>()
  const { profile, theme = 'paper' } = share.shown?.reply ?? {}
  const [color] = useBlogColor(slug, profile?.colorMode)

  const manage = (action: 'edit' | 'remove') => {
    onManage()
    setManaging(action)
  }
  const stopEditing = () => {
    setManaging(undefined)
    // Lists show an excerpt of the changed text.
    forgetBlogHomes()
    share.open(share.sent)
  }
  const leave = () => openAddress(blogPath(slug), { replace: true })

  return (
    <ThemeProvider forcedTheme={color}>
      <main className={`shared-page is-profile-detail share-theme-${theme} blog-color-${color}`}>
        <SharedContents share={share}>
          {(note, reply, token) => (
            <>
              <SharedArticle
                note={note}
                reply={reply}
                token={token}
                head={
                  reply.profile && (
                    <>
                      <PostBar
                        blog={reply.profile}
                        onManage={reply.canManage ? manage : undefined}
                        isEditing={managing === 'edit'}
                      />
                      {reply.canManage && 'id' in note && (
                        <UnsentPostMark note={note} onEdit={() => manage('edit')} />
                      )}
                    </>
                  )
                }
                signature={reply.profile && <Signature blog={reply.profile} />}
              >
                {reply.profile?.commentsEnabled && (
                  <PublicBlogComments
                    key={token}
                    blog={reply.profile}
                    token={token}
                    password={share.shown?.password || undefined}
                    onManage={reply.canManage ? onManage : undefined}
                  />
                )}
                {reply.profile && <NeighbourPosts slug={reply.profile.username} posts={reply.navigation} />}
              </SharedArticle>
              {/* While another post loads, the history entry is already that one's. */}
              {token === share.token && <KeptPlace key={`place ${token}`} />}
              {managing !== 'edit' && (
                <>
                  <ArticleOutline content={note.content} />
                  <BackToTop />
                </>
              )}
              {managing === 'edit' && 'id' in note && <PostEditor note={note} onClose={stopEditing} />}
              {reply.canManage && managing !== 'edit' && (
                <RemovePostDialog
                  key={token}
                  isOpen={managing === 'remove'}
                  onOpenChange={() => setManaging(undefined)}
                  token={token}
                  onRemoved={leave}
                />
              )}
            </>
          )}
        </SharedContents>
      </main>
    </ThemeProvider>
  )
}

const Signature = ({ blog }: { blog: NonNullable<PublicShareReply['profile']> }) => (
  <BlogLink href={blogPath(blog.username)}>
    <img src="/logo.png" alt="" width="20" height="20" />
    <bdi>{blog.title}</bdi>
  </BlogLink>
)
