import './notifications.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { TimeText } from '../../ui/controls/TimeText.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { Notice } from '../../ui/overlays/notices/notice.ts'
import {
  noticeHistoryChange,
  readNoticeHistory,
  restoreNotice,
} from '../../ui/overlays/notices/noticeHistory.ts'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { AppNotifications } from './AppNotifications.tsx'
import { BrowserNotifications } from './BrowserNotifications.tsx'

const sourceLabels: Record<string, string> = { system: 'system', admin: 'administrator' }

/** Who may notify, and the notice history of this device. Dismissed notices can be restored. */
export const NotificationSettings = observer(function NotificationSettings() {
  const { t } = useTranslation()
  const areHidden = userSettings.value?.isHiddenNotification === true
  const [notices, setNotices] = useState(readNoticeHistory)
  useEffect(() => {
    const refresh = () => setNotices(readNoticeHistory())
    window.addEventListener(noticeHistoryChange, refresh)
    return () => window.removeEventListener(noticeHistoryChange, refresh)
  }, [])
  return (
    <SettingsCard
      icon="tabler:bell"
      title={t('notification')}
      description={t('notification-settings-description')}
    >
      <div className="settings-rows">
        <BrowserNotifications />
        <AppNotifications />
      </div>
      {notices.length === 0 ? (
        <div className="notice-none">
          <Icon icon="tabler:bell-off" width={24} />
          <strong>{t('no-notification-history')}</strong>
          <span>{t('notification-history-description')}</span>
        </div>
      ) : (
        <ul className="notice-entries">
          {notices.map((notice) => (
            <NoticeEntry key={notice.id} notice={notice} isHidden={areHidden} />
          ))}
        </ul>
      )}
    </SettingsCard>
  )
})

function NoticeEntry({ notice, isHidden }: { notice: Notice; isHidden: boolean }) {
  const { t } = useTranslation()
  const { id, title, message, tone, source, createdAt, dismissedAt } = notice
  const state = dismissedAt ? 'dismissed' : !isHidden && 'visible'
  return (
    <li data-tone={tone}>
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-2">
          <span className="truncate font-medium">{title ?? message}</span>
          <small>{t(sourceLabels[source] ?? source)}</small>
        </div>
        {title && <p>{message}</p>}
        <p>
          <TimeText time={createdAt} />
          {state && ` · ${t(state)}`}
        </p>
      </div>
      {dismissedAt ? (
        <Button size="sm" onClick={() => restoreNotice(id)}>
          {t('show-again')}
        </Button>
      ) : (
        // Its button is hidden with it.
        !isHidden && <span className="text-muted text-xs">{t('no-action-needed')}</span>
      )}
    </li>
  )
}
