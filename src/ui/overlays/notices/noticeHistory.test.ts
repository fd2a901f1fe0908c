import { beforeEach, expect, test, vi } from 'vitest'
import type { Notice } from './notice.ts'
import {
  dismissNotice,
  isNoticeDismissed,
  noticeHistoryChange,
  readNoticeHistory,
  restoreNotice,
  upsertNotice,
} from './noticeHistory.ts'

const notice = (id: string, message = 'Hello'): Notice => ({
  id,
  message,
  tone: 'info',
  source: 'system',
  createdAt: '2026-01-01T00:00:00Z',
})
const ids = () => readNoticeHistory().map(({ id }) => id)

beforeEach(() => localStorage.clear())

test('a notice that is raised again moves up when it says something new, and stays dismissed', () => {
  upsertNotice(notice('a'))
  dismissNotice(notice('a'))
  upsertNotice(notice('b'))
  const changed = vi.fn()
  window.addEventListener(noticeHistoryChange, changed)

  upsertNotice(notice('a'))
  expect(changed).not.toHaveBeenCalled()
  upsertNotice(notice('a', 'News'))
  expect(changed).toHaveBeenCalledOnce()
  expect(ids()).toEqual(['a', 'b'])
  expect(isNoticeDismissed('a')).toBe(true)
  restoreNotice('a')
  expect(isNoticeDismissed('a')).toBe(false)
})

test('the history has a hundred entries, and what is no list reads as none', () => {
  for (let index = 0; index < 101; index++) upsertNotice(notice(String(index)))
  expect(ids()).toHaveLength(100)
  expect(ids()).not.toContain('0')
  localStorage.setItem('quenzo-floating-notification-history', '{"a":1}')
  expect(ids()).toEqual([])
})
