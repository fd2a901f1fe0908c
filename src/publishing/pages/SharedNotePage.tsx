import './sharedNote.css'
import type { PublicShareReply } from '../../contracts/publicShare.ts'
import { useApiClient } from '../../transport/api.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { ArticleOutline } from './ArticleOutline.tsx'
import { LinkGate } from './LinkGate.tsx'
import { SharedArticle } from './SharedArticle.tsx'
import { shareLook } from './shareThemes.ts'
import { useSharedLink } from './useSharedLink.ts'

/** The page behind the link of a note: whoever has it may read, without an account. */
export function SharedNotePage() {
  const [, token = ''] = /^\/share\/([^/]+)/.exec(window.location.pathname) ?? []
  const api = useApiClient()
  const { reply, load } = useSharedLink<PublicShareReply>(async (password) =>
    token ? api.note.publicDetail.mutate({ shareEncryptedUrl: token, password }) : {},
  )
  const { className, theme } = shareLook(reply?.theme)
  return (
    <UiKitProvider>
      <ThemeProvider forcedTheme={theme}>
        <main className={`shared-page is-direct-share ${className}`}>
          {reply?.data ? (
            <>
              <SharedArticle note={reply.data} reply={reply} />
              <ArticleOutline content={reply.data.content} />
            </>
          ) : (
            <LinkGate reply={reply} load={load} />
          )}
        </main>
      </ThemeProvider>
    </UiKitProvider>
  )
}
