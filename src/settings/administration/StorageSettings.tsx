import './administration.css'
import { observer } from 'mobx-react-lite'
import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { TextSetting } from './TextSetting.tsx'

interface StorageField {
  key: SettingKey
  title: string
  placeholder?: string
  hint?: string
  type?: 'password'
}

const fields: Record<'local' | 's3', readonly StorageField[]> = {
  local: [
    { key: 'localCustomPath', title: 'custom-path', placeholder: '/custom/path/', hint: 'custom-path-hint' },
  ],
  s3: [
    { key: 's3AccessKeyId', title: 'access-key-id', type: 'password' },
    { key: 's3AccessKeySecret', title: 'access-key-secret', type: 'password' },
    { key: 's3Endpoint', title: 'endpoint' },
    { key: 's3Region', title: 'region' },
    { key: 's3Bucket', title: 'bucket' },
    { key: 's3CustomPath', title: 'custom-path', placeholder: '/custom/path/' },
  ],
}

/** Without one of these, the service keeps new files on its disk. */
const neededForS3 = ['s3AccessKeyId', 's3AccessKeySecret', 's3Endpoint', 's3Bucket'] as const

/** Where new files go. Those that exist stay where they are. */
export const StorageSettings = observer(function StorageSettings() {
  const { t } = useTranslation()
  const { value: config } = userSettings
  const kind = config?.objectStorage === 's3' ? 's3' : 'local'
  const isIncomplete = kind === 's3' && neededForS3.some((key) => !String(config?.[key] ?? '').trim())
  return (
    <SettingsCard icon="tabler:database" title={t('storage')} description={t('storage-setting-description')}>
      <div className="settings-rows storage-rows">
        <SettingsRow
          leftContent={
            <SettingsRowLabel
              title={t('object-storage')}
              description={isIncomplete && t('object-storage-incomplete')}
            />
          }
          rightContent={
            <BackAwareSelect
              aria-label={t('object-storage')}
              value={kind}
              options={[
                { value: 'local', label: t('local-file-system') },
                { value: 's3', label: 'S3' },
              ]}
              onValueChange={(next) => runWithToast(saveSetting('objectStorage', next), { autoAlert: false })}
            />
          }
        />
        {fields[kind].map(({ key, title, placeholder = t(title), hint, type }) => (
          <SettingsRow
            key={key}
            leftContent={<SettingsRowLabel title={t(title)} description={hint && t(hint)} />}
            rightContent={
              <TextSetting
                settingKey={key}
                type={type}
                aria-label={t(title)}
                placeholder={placeholder}
                autoComplete="off"
              />
            }
          />
        ))}
      </div>
    </SettingsCard>
  )
})
