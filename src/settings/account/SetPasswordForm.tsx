import { DialogStore } from '../../stores/DialogStore.ts'
import { useApiClient } from '../../transport/api.tsx'
import { NewPasswordForm } from './NewPasswordForm.tsx'

/** The first password of somebody who signs in through a provider. */
export function SetPasswordForm({ onSaved }: { onSaved: () => unknown }) {
  const api = useApiClient()
  async function save(newPassword: string) {
    await api.account.setPassword.mutate({ newPassword })
    DialogStore.close()
    onSaved()
  }
  return <NewPasswordForm onSave={save} />
}
