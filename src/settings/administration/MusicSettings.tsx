import './administration.css'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { PasswordField } from '../../ui/controls/fields/PasswordField.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { LabelWithTip } from '../../ui/settings/LabelWithTip.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { savePreference } from '../savePreference.ts'

/** The provider that finds covers for songs without one. */
export const MusicSettings = observer(function MusicSettings() {
  const { t } = useTranslation()
  const { value: config } = userSettings
  const [typed, setTyped] = useState<Record<string, string>>({})
  const field = (key: SettingKey) => ({
    'aria-label': t(key === 'spotifyConsumerKey' ? 'spotify-consumer-key' : 'spotify-consumer-secret'),
    autoComplete: 'off',
    value: typed[key] ?? String(config?.[key] ?? ''),
    onChange: ({ target: { value } }: { target: { value: string } }) => {
      setTyped((others) => ({ ...others, [key]: value }))
      void savePreference(key, value)
    },
  })
  return (
    <SettingsCard
      icon="tabler:music"
      title={t('music-settings')}
      description={t('music-settings-description')}
    >
      <div className="setting-fields">
        <div>
          <LabelWithTip
            content={<SettingsRowLabel title={t('spotify-consumer-key')} />}
            toolTipContent={t('spotify-consumer-key-tip')}
          />
          <TextField {...field('spotifyConsumerKey')} placeholder={t('enter-spotify-consumer-key')} />
          <p className="settings-row-hint">{t('spotify-consumer-key-tip-2')}</p>
        </div>
        <div>
          <SettingsRowLabel title={t('spotify-consumer-secret')} />
          <PasswordField
            {...field('spotifyConsumerSecret')}
            placeholder={t('enter-spotify-consumer-secret')}
          />
        </div>
      </div>
    </SettingsCard>
  )
})
