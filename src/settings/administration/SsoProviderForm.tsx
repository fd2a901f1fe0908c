import { type ComponentProps, type FormEvent, useState } from 'react'
import { knownProviders } from '../../contracts/accounts/signInScreen.ts'
import type { OAuth2ProviderConfig } from '../../contracts/settings/userConfig.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { customTemplate, ssoProviderTemplates } from './ssoProviderTemplates.ts'
import { addProvider, updateProvider } from './storedProviders.ts'

type Fields = Required<OAuth2ProviderConfig>

const emptyFields: Fields = {
  id: '',
  name: '',
  icon: '',
  wellKnown: '',
  scope: '',
  authorizationUrl: '',
  tokenUrl: '',
  userinfoUrl: '',
  clientId: '',
  clientSecret: '',
}

const templateOf = (id: string | undefined) =>
  ssoProviderTemplates.find(({ key }) => key === id)?.key ?? customTemplate

/** Without `provider`, adds a new one. */
export function SsoProviderForm({ provider }: { provider?: OAuth2ProviderConfig }) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [template, setTemplate] = useState(() => templateOf(provider?.id))
  const [filled] = useState<Fields>({ ...emptyFields, ...provider })
  const [fields, setFields] = useState(filled)
  const [isSaving, setSaving] = useState(false)
  const change = (changed: Partial<Fields>) => setFields((current) => ({ ...current, ...changed }))

  function chooseTemplate(key: string) {
    const chosen = ssoProviderTemplates.find((one) => one.key === key)
    const isCustom = key === customTemplate
    setTemplate(key)
    change({
      id: isCustom ? '' : key,
      name: isCustom ? '' : (chosen?.name ?? ''),
      icon: chosen?.icon ?? '',
      // These fields are hidden for known providers: leftover URLs would send users and the client secret elsewhere.
      ...(knownProviders.includes(key) && {
        wellKnown: '',
        scope: '',
        authorizationUrl: '',
        tokenUrl: '',
        userinfoUrl: '',
      }),
    })
  }

  async function save() {
    setSaving(true)
    try {
      await (provider ? updateProvider(filled, fields) : addProvider(fields))
      closeDialog()
    } catch (error) {
      RootStore.Get(ToastPlugin).error(errorMessage(error))
      setSaving(false)
    }
  }

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        if (!isSaving) void save()
      }}
    >
      <BackAwareSelect
        label={t('provider-template')}
        value={template}
        options={ssoProviderTemplates.map(({ key, name, icon }) => ({
          value: key,
          label: key === customTemplate ? t('custom-provider') : name,
          icon: icon && <Icon key={icon} icon={icon} width={20} />,
        }))}
        onValueChange={chooseTemplate}
      />
      {!knownProviders.includes(template) && <AddressFields fields={fields} change={change} />}
      <Field name="clientId" label="client-id" placeholder="your-client-id" {...{ fields, change }} />
      <PasswordField
        label={t('client-secret')}
        placeholder="your-client-secret"
        autoComplete="off"
        value={fields.clientSecret}
        onChange={({ target }) => change({ clientSecret: target.value })}
      />
      <div className="admin-notice">
        <p className="font-medium">{t('redirect-url')}</p>
        <code>{`${window.location.origin}/api/auth/callback/${fields.id || template}`}</code>
        <p className="text-xs">{t('please-add-this-url-to-your-oauth-provider-settings')}</p>
      </div>
      <AsyncButton type="submit" variant="primary" isLoading={isSaving} className="self-end">
        {t('save')}
      </AsyncButton>
    </form>
  )
}

interface FieldsProps {
  fields: Fields
  change: (changed: Partial<Fields>) => void
}

interface FieldProps extends FieldsProps, Omit<ComponentProps<typeof TextField>, 'name' | 'label'> {
  name: keyof Fields
  /** A translation key. */
  label: string
}

function Field({ name, label, fields, change, ...rest }: FieldProps) {
  const { t } = useTranslation()
  return (
    <TextField
      {...rest}
      label={t(label)}
      autoComplete="off"
      spellCheck={false}
      value={fields[name]}
      onChange={({ target }) => change({ [name]: target.value })}
    />
  )
}

/** Endpoints of a custom provider. */
function AddressFields(props: FieldsProps) {
  const { t } = useTranslation()
  const { icon, wellKnown } = props.fields
  return (
    <>
      <Field {...props} name="id" label="provider-id" placeholder="custom-provider" />
      <Field {...props} name="name" label="provider-name" placeholder="Custom Provider" />
      <div>
        <Field
          {...props}
          name="icon"
          label="provider-icon"
          placeholder="world"
          trailing={icon && <Icon icon={icon} width={20} className="me-3" />}
        />
        <p className="settings-row-hint">{t('provider-icon-hint')}</p>
      </div>
      <Field
        {...props}
        name="wellKnown"
        label="well-known-url"
        placeholder="https://example.com/.well-known/openid-configuration"
      />
      {!wellKnown && (
        <>
          <Field
            {...props}
            name="authorizationUrl"
            label="authorization-url"
            placeholder="https://example.com/oauth/authorize"
          />
          <Field {...props} name="tokenUrl" label="token-url" placeholder="https://example.com/oauth/token" />
          <Field
            {...props}
            name="userinfoUrl"
            label="userinfo-url"
            placeholder="https://example.com/oauth/userinfo"
          />
          <Field {...props} name="scope" label="oauth-scope" placeholder="email profile" />
        </>
      )}
    </>
  )
}
