import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { saveWithToast } from '../savePreference.ts'
import { TextSetting } from './TextSetting.tsx'

export const WorkspaceManagement = observer(function WorkspaceManagement() {
  const { t } = useTranslation()
  const { value: config } = userSettings
  const [isSaving, setSaving] = useState(false)

  async function allowRegistration(isAllowed: boolean) {
    setSaving(true)
    await saveWithToast('isAllowRegister', isAllowed)
    setSaving(false)
  }

  return (
    <SettingsSection title={t('workspace-management')} description={t('workspace-management-description')}>
      <SettingsRow
        rightContent={
          <Switch
            label={t('allow-register')}
            hint={t('allow-register-description')}
            isOn={config?.isAllowRegister !== false}
            isLoading={isSaving}
            onChange={allowRegistration}
          />
        }
      />
      <SettingsRow
        leftContent={<SettingsRowLabel title="Webhook" description={t('webhook-setting-description')} />}
        rightContent={
          <TextSetting
            settingKey="webhookEndpoint"
            type="url"
            aria-label="Webhook"
            placeholder={t('enter-webhook-url')}
            toValue={(typed) => typed.trim()}
            save={saveWithToast}
          />
        }
      />
    </SettingsSection>
  )
})
