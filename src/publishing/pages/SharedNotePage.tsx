import './sharedNote.css'
import './shareThemes.css'
import { useState } from 'react'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { ArticleOutline } from './ArticleOutline.tsx'
import { SharedArticle } from './SharedArticle.tsx'
import { SharedContents } from './SharedContents.tsx'
import { shareLook } from './shareThemes.ts'
import { useSharedNote } from './useSharedNote.ts'

/** Public page of a shared note. Needs no session. */
export function SharedNotePage() {
  const [, token = ''] = /^\/share\/([^/]+)/.exec(window.location.pathname) ?? []
  const [password] = useState(() => new URLSearchParams(window.location.search).get('password') ?? '')
  const share = useSharedNote({ token }, password)
  const { className, theme } = shareLook(share.shown?.reply.theme)
  return (
    <UiKitProvider>
      <ThemeProvider forcedTheme={theme}>
        <main className={`shared-page is-direct-share ${className}`}>
          <SharedContents share={share}>
            {(note, reply, token) => (
              <>
                <SharedArticle note={note} reply={reply} token={token} />
                <ArticleOutline content={note.content} />
              </>
            )}
          </SharedContents>
        </main>
      </ThemeProvider>
    </UiKitProvider>
  )
}
