import { useState } from 'react'
import {
  appNotificationPermission,
  requestAppNotificationPermission,
} from '../../apps/notifications/notificationPermission.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'

const statusTexts = {
  granted: 'browser-notifications-enabled',
  denied: 'browser-notifications-blocked',
  unsupported: 'browser-notifications-unsupported',
  default: 'browser-notifications-not-enabled',
}

/** Whether notifications of the system can be shown, and a way to allow them. */
export function BrowserNotifications() {
  const { t } = useTranslation()
  const [permission, setPermission] = useState(appNotificationPermission)
  return (
    <SettingsRow
      leftContent={
        <SettingsRowLabel title={t('browser-notifications')} description={t(statusTexts[permission])} />
      }
      rightContent={
        permission === 'default' && (
          <Button
            size="sm"
            variant="primary"
            onClick={async () => setPermission(await requestAppNotificationPermission())}
          >
            {t('enable-browser-notifications')}
          </Button>
        )
      }
    />
  )
}
