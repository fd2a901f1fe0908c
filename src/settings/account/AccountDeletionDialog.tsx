import { useMutation, useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { dropViewState } from '../../apps/customView/host/embeddedStorage.ts'
import { sleep } from '../../platform/sleep.ts'
import { waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { errorCode } from '../../transport/errorCode.ts'
import { event } from '../../transport/event.ts'
import { homeFeedCache } from '../../transport/notes/homeFeedCache.ts'
import { authClient, signOutUser } from '../../transport/session/auth.ts'
import { forgetUnsentWork } from '../../transport/session/deviceOwner.ts'
import { copyUnsent } from '../../transport/session/unsentCopy.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { Problem } from './useAttempt.tsx'

/** Deletes the account after two confirmations. */
export function AccountDeletionDialog() {
  const { t } = useTranslation()
  const { account } = useApi()
  const preview = useQuery(account.deletionPreview.queryOptions(undefined, { gcTime: 0, retry: false }))
  const client = useApiClient().account
  const wasAnswerLost = useRef(false)
  const deletion = useMutation({
    async mutationFn(confirmationEmail: string) {
      try {
        await client.delete.mutate({ confirmationEmail })
      } catch (error) {
        wasAnswerLost.current ||= !errorCode(error)
        if (!wasAnswerLost.current) throw error
        // The account may be gone, and another try is refused then.
        const answer = await authClient.getSession().catch(() => undefined)
        if (answer?.data !== null || answer.error) throw error
      }
    },
    onSuccess: leaveDeletedAccount,
    meta: { isQuiet: true },
  })
  const [isSure, setSure] = useState(false)

  const problem = () => {
    if (errorCode(deletion.error) === 'EMAIL_CONFIRMATION_MISMATCH')
      return t('account-deletion-email-mismatch')
    if (deletion.isError) return t('account-deletion-failed')
    return preview.isError ? t('account-deletion-preview-failed') : undefined
  }

  return (
    <div className="account-deletion">
      <div className="account-deletion-warning">
        <Icon icon="tabler:alert-triangle" width={20} />
        <div>
          <p className="font-semibold">{t('account-deletion-permanent')}</p>
          <p className="text-sm">{t('account-deletion-data-warning')}</p>
        </div>
      </div>
      <p>{t(isSure ? 'account-deletion-final-confirmation' : 'account-deletion-first-confirmation')}</p>
      <Problem text={problem()} />
      <div className="flex flex-wrap justify-end gap-2">
        <Button onClick={() => DialogStandaloneStore.close()}>{t('cancel')}</Button>
        {isSure ? (
          <AsyncButton
            key="delete"
            variant="danger"
            isLoading={deletion.isPending}
            disabled={!preview.data}
            onClick={() => preview.data && deletion.mutate(preview.data.email)}
          >
            {t('delete-account-final-confirm')}
          </AsyncButton>
        ) : (
          <Button key="continue" variant="danger" onClick={() => setSure(true)}>
            {t('account-deletion-continue')}
          </Button>
        )}
      </div>
    </div>
  )
}

/** Milliseconds. */
const patience = 10_000

async function leaveDeletedAccount() {
  await signOutUser()
  forgetUnsentWork()
  dropViewState()
  DialogStandaloneStore.close()
  event.emit('user:signout')
  // The next page would end it halfway, and the notes would stay on the device.
  const clearing = Promise.all([homeFeedCache.deactivate(), copyUnsent(), waitingFiles.clear()])
  // A device that doesn't answer must not keep people here.
  await Promise.race([clearing, sleep(patience)])
  window.location.assign('/signin')
}
