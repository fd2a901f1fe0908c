import './administration.css'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { LabelWithTip } from '../../ui/settings/LabelWithTip.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { savePreference, saveText } from '../savePreference.ts'
import { ProxyTest } from './ProxyTest.tsx'
import { TextSetting } from './TextSetting.tsx'

const fields = [
  {
    key: 'httpProxyHost',
    title: 'proxy-host',
    hint: 'ip-address-or-hostname-for-proxy-server',
    placeholder: '127.0.0.1',
  },
  {
    key: 'httpProxyPort',
    title: 'proxy-port',
    hint: 'port-number-for-proxy-server',
    placeholder: '8080',
    type: 'number',
    toValue: (typed: string) => {
      const port = Number.parseInt(typed, 10)
      return Number.isNaN(port) ? null : port
    },
  },
  {
    key: 'httpProxyUsername',
    title: 'proxy-username',
    hint: 'optional-username-for-authenticated-proxy',
  },
  {
    key: 'httpProxyPassword',
    title: 'proxy-password',
    hint: 'optional-password-for-authenticated-proxy',
    type: 'password',
  },
] satisfies { key: SettingKey; title: string; hint: string; [option: string]: unknown }[]

/** Proxy for the service's outgoing requests. */
export const HttpProxySettings = observer(function HttpProxySettings() {
  const { t } = useTranslation()
  const { value: config } = userSettings
  const isOn = config?.isUseHttpProxy === true
  /** The unsaved host. */
  const [typedHost, setTypedHost] = useState<string>()
  /** Clicking "test" blurs the last field, which saves it. The test must wait for that. */
  const saving = useRef<Promise<unknown>>(Promise.resolve())
  const wait = <Result,>(save: Promise<Result>) => {
    saving.current = Promise.all([saving.current, save])
    return save
  }

  return (
    <SettingsCard
      icon="tabler:cloud-network"
      title={t('http-proxy')}
      description={t('http-proxy-description')}
    >
      <div className="settings-rows">
        <SettingsRow
          leftContent={
            <LabelWithTip
              content={<SettingsRowLabel title={t('use-http-proxy')} />}
              toolTipContent={t('enable-http-proxy-for-accessing-github-or-ai-api-endpoints')}
            />
          }
          rightContent={
            <Switch
              aria-label={t('use-http-proxy')}
              isOn={isOn}
              onChange={(next) => wait(savePreference('isUseHttpProxy', next))}
            />
          }
        />
        {isOn && (
          <>
            <div className="setting-fields">
              {fields.map(({ key, title, hint, placeholder = t('optional'), ...field }) => (
                <div key={key}>
                  <TextSetting
                    {...field}
                    settingKey={key}
                    label={t(title)}
                    placeholder={placeholder}
                    autoComplete="off"
                    save={(key, value) => wait(saveText(key, value))}
                    onInput={({ currentTarget }) =>
                      key === 'httpProxyHost' && setTypedHost(currentTarget.value)
                    }
                  />
                  <p className="settings-row-hint">{t(hint)}</p>
                </div>
              ))}
            </div>
            <ProxyTest canTest={Boolean(typedHost ?? config?.httpProxyHost)} ready={() => saving.current} />
          </>
        )}
      </div>
    </SettingsCard>
  )
})
