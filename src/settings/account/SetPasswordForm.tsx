import { useMutation } from '@tanstack/react-query'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useApi } from '../../transport/api.tsx'
import { NewPasswordForm } from './NewPasswordForm.tsx'

/** Sets the first password of an account that was created through a provider. */
export function SetPasswordForm({ onSaved }: { onSaved: () => unknown }) {
  const closeDialog = useCloseDialog()
  const { mutateAsync: setPassword } = useMutation(
    useApi().account.setPassword.mutationOptions({ meta: { isQuiet: true } }),
  )
  async function save(newPassword: string) {
    await setPassword({ newPassword })
    closeDialog()
    onSaved()
  }
  return <NewPasswordForm onSave={save} />
}
