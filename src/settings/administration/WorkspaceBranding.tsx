import './administration.css'
import { observer } from 'mobx-react-lite'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { LabelWithTip } from '../../ui/settings/LabelWithTip.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { saveWithToast } from '../savePreference.ts'
import { TextSetting } from './TextSetting.tsx'
import { useTextSetting } from './useTextSetting.ts'

/** Title of the workspace, background of shared files and footer of the sign-in screen. */
export const WorkspaceBranding = observer(function WorkspaceBranding() {
  const { t } = useTranslation()
  const { value: config } = userSettings
  return (
    <SettingsSection title={t('workspace-branding')} description={t('workspace-branding-description')}>
      <SettingsRow
        leftContent={
          <LabelWithTip
            content={<SettingsRowLabel title={t('custom-title')} />}
            toolTipContent={t('custom-title-tip')}
          />
        }
        rightContent={
          <TextSetting
            settingKey="customTitle"
            aria-label={t('custom-title')}
            placeholder={t('custom-title-placeholder')}
            maxLength={50}
            toValue={(typed) => typed.trim()}
            save={saveWithToast}
          />
        }
      />
      <SettingsRow
        leftContent={
          <LabelWithTip
            content={<SettingsRowLabel title={t('custom-background-url')} />}
            toolTipContent={t('custom-bg-tip')}
          />
        }
        rightContent={
          <TextSetting
            settingKey="customBackgroundUrl"
            type="url"
            aria-label={t('custom-background-url')}
            placeholder="https://gradients.example/?color1=%230ea5e9&color2=%23fde68a&animate=off"
            toValue={(typed) => typed.trim()}
          />
        }
      />
      <SettingsRow
        rightContent={
          <Switch
            label={t('enable-signin-footer')}
            isOn={config?.signinFooterEnabled === true}
            onChange={(isOn) => saveWithToast('signinFooterEnabled', isOn)}
          />
        }
      />
      <SettingsRow
        type="col"
        leftContent={
          <SettingsRowLabel title={t('signin-footer-text')} description={t('signin-footer-desc')} />
        }
        rightContent={<FooterText />}
      />
    </SettingsSection>
  )
})

const FooterText = observer(function FooterText() {
  const { t } = useTranslation()
  const field = useTextSetting({ settingKey: 'signinFooterText', save: saveWithToast })
  return (
    <textarea
      {...field}
      className="footer-text"
      aria-label={t('signin-footer-text')}
      placeholder={t('signin-footer-placeholder')}
      maxLength={1000}
    />
  )
})
