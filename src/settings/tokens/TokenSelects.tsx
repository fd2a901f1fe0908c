import { useTranslation } from '../../texts/useTranslation.ts'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { type ExpiryChoice, expiryChoices, type TokenPermission } from './tokenRules.ts'

interface ChoiceProps<Value> {
  value: Value
  onChange: (value: Value) => void
  /** Omit it where the settings row already has a label. */
  label?: string
}

export function TokenPermissionSelect({ label, value, onChange }: ChoiceProps<TokenPermission>) {
  const { t } = useTranslation()
  return (
    <BackAwareSelect
      className="token-select"
      label={label}
      aria-label={t('token-permission')}
      value={value}
      options={[
        { value: 'read', label: t('token-read-only'), description: t('token-read-only-desc') },
        { value: 'admin', label: t('token-admin'), description: t('token-admin-desc') },
      ]}
      onValueChange={onChange}
    />
  )
}

const expiryTexts: Record<ExpiryChoice, string> = {
  1: 'token-expires-one-month',
  3: 'token-expires-three-months',
  6: 'token-expires-six-months',
  12: 'token-expires-one-year',
  never: 'token-never-expires',
}

interface TokenExpirySelectProps extends Omit<ChoiceProps<ExpiryChoice>, 'value'> {
  /** Null while a token keeps its end, which the placeholder names. */
  value: ExpiryChoice | null
  placeholder?: string
}

export function TokenExpirySelect({ label, value, placeholder, onChange }: TokenExpirySelectProps) {
  const { t } = useTranslation()
  return (
    <BackAwareSelect
      className="token-select"
      label={label}
      aria-label={t('token-expiration')}
      value={value}
      placeholder={placeholder}
      options={expiryChoices.map((choice) => ({ value: choice, label: t(expiryTexts[choice]) }))}
      onValueChange={onChange}
    />
  )
}
