import type { ReactNode } from 'react'
import type { ShareReply } from '../../contracts/publishing/publicShare.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { ShareGate } from './ShareGate.tsx'
import type { Share } from './useShare.ts'

const PasswordGate = onDemand(async () => (await import('./PasswordGate.tsx')).PasswordGate)

interface SharedContentsProps<Reply extends ShareReply<object>> {
  share: Share<Reply>
  /** Renders the note or file, with the token under which it was loaded. */
  children: (data: NonNullable<Reply['data']>, reply: Reply, token: string) => ReactNode
}

/** What people are told who have typed too many wrong passwords, by the code of the refusal. */
const pauses: Readonly<Record<string, string>> = {
  TOO_MANY_REQUESTS: 'too-many-passwords',
  FORBIDDEN: 'wait-an-hour-for-password',
}

/** The shared note or file, or a message: loading, expired, protected or not found. */
export function SharedContents<Reply extends ShareReply<object>>({
  share,
  children,
}: SharedContentsProps<Reply>) {
  const { t } = useTranslation()
  const { token, shown, open, sent, isLoading, error } = share
  const reply = shown?.reply
  if (reply?.error === 'expired') {
    return (
      <ShareGate icon="tabler:clock" title={t('share-link-expired')}>
        <p>{t('share-link-expired-desc')}</p>
      </ShareGate>
    )
  }
  const pause = error && pauses[errorCode(error) ?? '']
  // The address can hold a password, and then the first answer is already a refusal.
  if ((reply?.hasPassword && !reply.data) || (pause && shown?.token !== token)) {
    const refusal = error ? (pause ?? 'check-network-and-retry') : 'password-error'
    return (
      <PasswordGate
        initialPassword={sent}
        isSending={isLoading}
        problem={sent && !isLoading ? t(refusal) : undefined}
        onSubmit={open}
      />
    )
  }
  // After a failed refetch the old content stays, but not under another token.
  if (shown && reply?.data && (shown.token === token || !error)) {
    return children(reply.data, reply, shown.token)
  }
  if (error) {
    return (
      <ShareGate icon="tabler:alert-triangle" title={t('share-temporarily-unavailable')}>
        <p>{t('check-network-and-retry')}</p>
        <Button variant="primary" size="lg" onClick={() => open(sent)}>
          {t('reload')}
        </Button>
      </ShareGate>
    )
  }
  if (reply || !token) {
    return (
      <ShareGate icon="tabler:file-off" title={t('share-not-found')}>
        <p>{t('share-link-invalid-or-disabled')}</p>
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
