import type { UseMutationResult } from '@tanstack/react-query'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { PasswordGate, ShareGate } from './ShareGate.tsx'

interface LinkGateProps {
  /** What the link answered last, without anything to show. */
  reply: { error?: 'expired'; hasPassword?: boolean } | undefined
  /** Opens the link with a password, which may be empty. */
  load: Pick<
    UseMutationResult<unknown, Error, string>,
    'variables' | 'isPending' | 'isError' | 'error' | 'mutate'
  >
}

/** What stands in place of something shared, until its link has opened it. */
export function LinkGate({ reply, load }: LinkGateProps) {
  const { t } = useTranslation()
  const sent = load.variables ?? ''
  if (reply?.error === 'expired') {
    return (
      <ShareGate icon="tabler:clock" title={t('share-link-expired')}>
        <p>{t('share-link-expired-desc')}</p>
      </ShareGate>
    )
  }
  if (reply?.hasPassword) {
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
  if (reply) {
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
