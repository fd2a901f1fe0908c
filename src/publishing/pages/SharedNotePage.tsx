import './sharedNote.css'
import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { PublicShareReply } from '../../contracts/publicShare.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { ArticleOutline } from './ArticleOutline.tsx'
import { SharedArticle } from './SharedArticle.tsx'
import { PasswordGate, ShareGate } from './ShareGate.tsx'
import { shareLook } from './shareThemes.ts'

/** The page behind the link of a note: whoever has it may read, without an account. */
export function SharedNotePage() {
  const [, token = ''] = /^\/share\/([^/]+)/.exec(window.location.pathname) ?? []
  const [initialPassword] = useState(() => new URLSearchParams(window.location.search).get('password') ?? '')
  const { load, reply } = useSharedNote(token, initialPassword)
  const { className, theme } = shareLook(reply?.theme)
  return (
    <UiKitProvider>
      <ThemeProvider forcedTheme={theme}>
        <main className={`shared-page is-direct-share ${className}`}>
          <Contents token={token} reply={reply} load={load} />
        </main>
      </ThemeProvider>
    </UiKitProvider>
  )
}

function useSharedNote(token: string, initialPassword: string) {
  const api = useApiClient()
  const [reply, setReply] = useState<PublicShareReply>()
  const load = useMutation({
    mutationFn: (password: string) =>
      api.note.publicDetail.mutate({ shareEncryptedUrl: token, password: password || undefined }),
    onSuccess: setReply,
  })
  const { mutate } = load
  useEffect(() => {
    if (token) mutate(initialPassword)
  }, [token, initialPassword, mutate])
  return { load, reply }
}

interface ContentsProps extends ReturnType<typeof useSharedNote> {
  token: string
}

function Contents({ token, reply, load }: ContentsProps) {
  const { t } = useTranslation()
  const sent = load.variables ?? ''
  if (reply?.error === 'expired') {
    return (
      <ShareGate icon="tabler:clock" title={t('share-link-expired')}>
        <p>{t('share-link-expired-desc')}</p>
      </ShareGate>
    )
  }
  if (reply?.hasPassword && !reply.data) {
    const isResting = String(load.error).includes('Too many attempts')
    const failure = t(isResting ? 'too-many-passwords' : 'check-network-and-retry')
    const refusal = load.isError ? failure : t('password-error')
    return (
      <PasswordGate
        initialPassword={sent}
        isSending={load.isPending}
        problem={sent && !load.isPending ? refusal : undefined}
        onSubmit={(password) => load.mutate(password)}
      />
    )
  }
  if (reply?.data) {
    return (
      <>
        <SharedArticle note={reply.data} reply={reply} />
        <ArticleOutline content={reply.data.content} />
      </>
    )
  }
  if (reply || !token) {
    return (
      <ShareGate icon="tabler:file-off" title={t('share-not-found')}>
        <p>{t('share-link-invalid-or-disabled')}</p>
      </ShareGate>
    )
  }
  if (load.isError) {
    return (
      <ShareGate icon="tabler:alert-triangle" title={t('share-temporarily-unavailable')}>
        <p>{t('check-network-and-retry')}</p>
        <Button variant="primary" size="lg" onClick={() => load.mutate(sent)}>
          {t('reload')}
        </Button>
      </ShareGate>
    )
  }
  return (
    <p className="share-opening" role="status">
      <LoadingIcon size={28} />
      {t('opening-share')}
    </p>
  )
}
