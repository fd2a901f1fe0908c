import { useMutation } from '@tanstack/react-query'
import { DialogStore } from '../../stores/DialogStore.ts'
import { useApi } from '../../transport/api.tsx'
import { NewPasswordForm } from './NewPasswordForm.tsx'

/** Sets the first password of an account that was created through a provider. */
export function SetPasswordForm({ onSaved }: { onSaved: () => unknown }) {
  const { mutateAsync: setPassword } = useMutation(
    useApi().account.setPassword.mutationOptions({ meta: { isQuiet: true } }),
  )
  async function save(newPassword: string) {
    const close = DialogStore.closer()
    await setPassword({ newPassword })
    close()
    onSaved()
  }
  return <NewPasswordForm onSave={save} />
}
