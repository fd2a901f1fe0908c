import { CopyButton } from '../../markdown/CopyButton.tsx'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

/** Shows the secret of a new token, once. */
export function NewToken({ token }: { token: string }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-4">
      <p className="token-warning">
        <Icon icon="tabler:alert-triangle" width={18} className="shrink-0" />
        {t('this-token-is-only-displayed-once-please-save-it-properly')}
      </p>
      <TextField
        readOnly
        aria-label={t('access-tokens')}
        className="font-mono"
        value={token}
        onFocus={({ target }) => target.select()}
        trailing={<CopyButton content={token} size={18} className="me-3" />}
      />
      <Button variant="primary" className="self-end" onClick={useCloseDialog()}>
        {t('done')}
      </Button>
    </div>
  )
}
