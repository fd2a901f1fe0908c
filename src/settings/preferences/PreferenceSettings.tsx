import './preferences.css'
import { observer } from 'mobx-react-lite'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { useIconAnimations } from '../../ui/icons/IconlyAnimatedIcon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { LanguageMenu } from '../menus/LanguageMenu.tsx'
import { ThemeMenu } from '../menus/ThemeMenu.tsx'
import { savePreference, saveWithToast } from '../savePreference.ts'
import { CardThresholds } from './CardThresholds.tsx'
import { FontPicker } from './FontPicker.tsx'
import { PageSizeField } from './PageSizeField.tsx'
import { ThemeColorPicker } from './ThemeColorPicker.tsx'
import { Typography } from './Typography.tsx'

const WorkspaceBranding = onDemand(
  async () => (await import('../administration/WorkspaceBranding.tsx')).WorkspaceBranding,
)

export const PreferenceSettings = observer(function PreferenceSettings() {
  const { t } = useTranslation()
  const { value: config } = userSettings
  const [hasIconAnimations, setIconAnimations] = useIconAnimations()

  return (
    <SettingsCard icon="tabler:brush" title={t('preference')} description={t('preference-page-description')}>
      <SettingsSection
        title={t('appearance-and-language')}
        description={t('appearance-and-language-description')}
      >
        <SettingsRow
          rightContent={
            <Switch
              label={t('icon-animations')}
              hint={t('icon-animations-description')}
              isOn={hasIconAnimations}
              onChange={setIconAnimations}
            />
          }
        />
        <SettingsRow
          leftContent={<SettingsRowLabel title={t('theme')} description={t('theme-setting-description')} />}
          rightContent={<ThemeMenu onChange={(theme) => void savePreference('theme', theme)} />}
        />
        <SettingsRow
          type="col"
          leftContent={
            <SettingsRowLabel
              title={t('global-typography')}
              description={t('global-typography-setting-description')}
            />
          }
          rightContent={<Typography />}
        />
        <SettingsRow
          leftContent={
            <SettingsRowLabel title={t('theme-color')} description={t('theme-color-setting-description')} />
          }
          rightContent={<ThemeColorPicker value={String(config?.themeColor ?? '')} />}
        />
        <SettingsRow
          leftContent={
            <SettingsRowLabel title={t('language')} description={t('language-setting-description')} />
          }
          rightContent={<LanguageMenu onChange={(language) => void savePreference('language', language)} />}
        />
      </SettingsSection>
      <SettingsSection
        title={t('navigation-and-reading')}
        description={t('navigation-and-reading-description')}
      >
        <SettingsRow
          rightContent={
            <Switch
              label={t('mobile-bottom-navigation')}
              hint={t('mobile-navigation-setting-description')}
              isOn={!config?.isHiddenMobileBar}
              onChange={(isOn) => saveWithToast('isHiddenMobileBar', !isOn)}
            />
          }
        />
        <SettingsRow
          rightContent={
            <Switch
              label={t('hide-notification')}
              hint={t('hide-notification-description')}
              isOn={config?.isHiddenNotification ?? false}
              onChange={(isOn) => saveWithToast('isHiddenNotification', isOn)}
            />
          }
        />
        <SettingsRow
          rightContent={
            <Switch
              label={t('hide-comments-in-card')}
              hint={t('hide-comments-setting-description')}
              isOn={config?.isHideCommentInCard ?? true}
              onChange={(isOn) => saveWithToast('isHideCommentInCard', isOn)}
            />
          }
        />
      </SettingsSection>
      <SettingsSection
        title={t('card-display-thresholds')}
        description={t('card-display-thresholds-description')}
      >
        <CardThresholds />
      </SettingsSection>
      <SettingsSection title={t('content-display')} description={t('content-display-description')}>
        <SettingsRow
          leftContent={
            <SettingsRowLabel
              title={t('page-size')}
              description={joinSentences(t('page-size-setting-description'), t('this-device-only'))}
            />
          }
          rightContent={<PageSizeField />}
        />
        <SettingsRow
          leftContent={
            <SettingsRowLabel title={t('font-style')} description={t('font-style-setting-description')} />
          }
          rightContent={<FontPicker fontname={config?.fontStyle || 'default'} />}
        />
      </SettingsSection>
      {RootStore.Get(UserStore).isSuperAdmin && <WorkspaceBranding />}
    </SettingsCard>
  )
})
