import './administration.css'
import { observer } from 'mobx-react-lite'
import type { OAuth2ProviderConfig } from '../../contracts/settings/userConfig.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { formatList } from '../../texts/formatList.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { AdminTable } from './AdminTable.tsx'
import { confirmDeletion } from './confirmDeletion.ts'
import { SsoProviderForm } from './SsoProviderForm.tsx'
import { missingEntries, removeProvider, storedProviders } from './storedProviders.ts'

export const SsoSettings = observer(function SsoSettings() {
  const { t } = useTranslation()
  const add = () =>
    DialogStore.show({
      title: t('add-oauth2-provider'),
      size: '2xl',
      isDismissable: false,
      content: <SsoProviderForm />,
    })
  const edit = (provider: OAuth2ProviderConfig) =>
    DialogStore.show({
      title: t('edit-oauth2-provider'),
      isDismissable: false,
      content: <SsoProviderForm provider={provider} />,
    })

  return (
    <SettingsCard icon="tabler:key" title={t('sso-settings')} description={t('sso-settings-description')}>
      <div className="settings-rows">
        <SettingsRow
          leftContent={<SettingsRowLabel title={t('oauth2-providers')} />}
          rightContent={
            <Button
              size="sm"
              variant="primary"
              startContent={<Icon icon="tabler:plus" width={16} />}
              onClick={add}
            >
              {t('add-provider')}
            </Button>
          }
        />
        <AdminTable columns={['provider-id', 'provider-name', 'provider-icon', 'action']}>
          {storedProviders().map((provider, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two entries may have the same id
            <tr key={index}>
              <td>{provider.id}</td>
              <td>
                {provider.name}
                <MissingEntries provider={provider} />
              </td>
              <td>{provider.icon && <Icon icon={provider.icon} width={20} />}</td>
              <td>
                <IconButton
                  tooltip="edit"
                  icon="tabler:edit"
                  containerSize={40}
                  onClick={() => edit(provider)}
                />
                <IconButton
                  tooltip="delete"
                  icon="tabler:trash"
                  containerSize={40}
                  classNames={{ base: 'text-danger' }}
                  onClick={() =>
                    confirmDeletion(t('confirm-delete-provider'), () => removeProvider(provider))
                  }
                />
              </td>
            </tr>
          ))}
        </AdminTable>
      </div>
    </SettingsCard>
  )
})

function MissingEntries({ provider }: { provider: OAuth2ProviderConfig }) {
  const { t } = useTranslation()
  const missing = missingEntries(provider)
  if (missing.length === 0) return null
  return (
    <p className="provider-missing">
      {t('entries-missing', { names: formatList(missing.map((label) => t(label))) })}
    </p>
  )
}
