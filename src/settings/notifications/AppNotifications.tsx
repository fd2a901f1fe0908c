import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import {
  APP_NOTIFICATION_PREFERENCES_EVENT,
  listAppNotificationPreferences,
  setAppNotificationsEnabled,
} from '../../apps/notifications/appNotificationPreferences.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'

/** A switch for each App that has notified. */
export function AppNotifications() {
  const { t } = useTranslation()
  const [known, setApps] = useState(listAppNotificationPreferences)
  // The device also remembers Apps that are no longer installed.
  const appIds = known.map(({ appId }) => appId)
  const installed = useQuery(
    useApi().appInstallation.summaries.queryOptions({ appIds }, { enabled: appIds.length > 0 }),
  )
  const apps = known.filter(({ appId }) => installed.data?.some((own) => own.appId === appId))
  useEffect(() => {
    const refresh = () => setApps(listAppNotificationPreferences())
    window.addEventListener(APP_NOTIFICATION_PREFERENCES_EVENT, refresh)
    return () => window.removeEventListener(APP_NOTIFICATION_PREFERENCES_EVENT, refresh)
  }, [])
  if (apps.length === 0) return null
  return (
    <SettingsRow
      type="col"
      leftContent={
        <SettingsRowLabel title={t('app-notifications')} description={t('app-notifications-description')} />
      }
      rightContent={apps.map(({ appId, label, enabled }) => (
        <div key={appId} className="app-notification">
          <span className="truncate">{label}</span>
          <Switch
            aria-label={t('label-and-value', { label: t('notification'), value: label })}
            isOn={enabled}
            onChange={(isOn) => setAppNotificationsEnabled(appId, label, isOn)}
          />
        </div>
      ))}
    />
  )
}
