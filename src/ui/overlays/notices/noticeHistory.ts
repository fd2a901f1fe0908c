import { deviceStorage, parseList } from '../../../platform/deviceStorage.ts'
import type { Notice } from './notice.ts'

const storageKey = 'quenzo-floating-notification-history'
const mostEntries = 100

/** Sent on the window after each write. */
export const noticeHistoryChange = 'quenzo:floating-notification-change'

/** Newest first. */
export const readNoticeHistory = () => parseList<Notice>(deviceStorage.get(storageKey))

export function writeNoticeHistory(notices: readonly Notice[]) {
  if (!deviceStorage.set(storageKey, JSON.stringify(notices.slice(0, mostEntries)))) return
  window.dispatchEvent(new Event(noticeHistoryChange))
}

const without = (notices: readonly Notice[], id: string) => notices.filter((notice) => notice.id !== id)

/** Puts a notice at the top. One that was dismissed before stays so. */
export function upsertNotice(notice: Notice) {
  const notices = readNoticeHistory()
  const known = notices.find(({ id }) => id === notice.id)
  const merged = { ...known, ...notice, dismissedAt: known?.dismissedAt }
  if (known && JSON.stringify(known) === JSON.stringify(merged)) return
  writeNoticeHistory([merged, ...without(notices, notice.id)])
}

export const dismissNotice = (notice: Notice) =>
  writeNoticeHistory([
    { ...notice, dismissedAt: new Date().toISOString() },
    ...without(readNoticeHistory(), notice.id),
  ])

export const restoreNotice = (id: string) =>
  writeNoticeHistory(
    readNoticeHistory().map((notice) => (notice.id === id ? { ...notice, dismissedAt: undefined } : notice)),
  )

export const isNoticeDismissed = (id: string) =>
  readNoticeHistory().some((notice) => notice.id === id && Boolean(notice.dismissedAt))
