import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { errorMessage } from '../../stores/state/CallState.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { event } from '../../transport/event.ts'
import { signOutUser } from '../../transport/session/auth.ts'
import { forgetUnsentWork } from '../../transport/session/deviceOwner.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { Problem } from './useAttempt.tsx'

/** Deletes the account after two presses of two different buttons. */
export function AccountDeletionDialog() {
  const { t } = useTranslation()
  const api = useApiClient()
  const preview = useQuery(
    useApi().account.deletionPreview.queryOptions(undefined, { gcTime: 0, retry: false }),
  )
  const [isSure, setSure] = useState(false)
  const [isDeleting, setDeleting] = useState(false)
  const [problem, setProblem] = useState<string>()

  async function deleteAccount() {
    if (!preview.data) return
    setDeleting(true)
    setProblem(undefined)
    try {
      await api.account.delete.mutate({ confirmationEmail: preview.data.email })
    } catch (error) {
      const isMismatch = errorMessage(error).includes('EMAIL_CONFIRMATION_MISMATCH')
      setProblem(t(isMismatch ? 'account-deletion-email-mismatch' : 'account-deletion-failed'))
      setDeleting(false)
      return
    }
    await signOutUser().catch(() => {})
    forgetUnsentWork()
    DialogStandaloneStore.close()
    event.emit('user:signout')
    window.location.assign('/signin')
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
      <Problem text={problem ?? (preview.isError ? t('account-deletion-preview-failed') : undefined)} />
      <div className="flex flex-wrap justify-end gap-2">
        <Button onClick={() => DialogStandaloneStore.close()}>{t('cancel')}</Button>
        {isSure ? (
          <AsyncButton
            key="delete"
            variant="danger"
            isLoading={isDeleting}
            disabled={!preview.data}
            onClick={deleteAccount}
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
