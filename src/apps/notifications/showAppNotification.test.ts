import { expect, test, vi } from 'vitest'
import { adoptDevice, pageUser } from '../../transport/session/deviceOwner.ts'
import { forgetAppTitles } from '../contributions/forgetAppTitles.ts'
import { setAppNotificationsEnabled } from './appNotificationPreferences.ts'
import { showAppNotification } from './showAppNotification.ts'

const note = {
  appId: 'org.example.beans',
  appLabel: ' Beans ',
  title: 'x'.repeat(200),
  capabilityGranted: true,
}
const key = 'quenzo:app-notification-preferences:v1'

test('an App notifies five times a minute, if the user likes it', () => {
  vi.useFakeTimers()
  const shown = vi.fn()
  const stub = Object.assign(shown, { permission: 'default' })
  vi.stubGlobal('Notification', stub)
  localStorage.clear()
  adoptDevice('ann')
  expect(showAppNotification({ ...note, capabilityGranted: false })).toBe('unsupported')
  expect(showAppNotification(note)).toBe('permission-required')
  expect(JSON.parse(localStorage.getItem(key) ?? '')).toEqual({
    [note.appId]: { label: 'Beans', enabled: true },
  })

  stub.permission = 'granted'
  const outcomes = Array.from({ length: 6 }, () => showAppNotification(note))
  expect(outcomes).toEqual([...Array(5).fill('shown'), 'rate-limited'])
  expect(shown).toHaveBeenLastCalledWith('x'.repeat(120), {
    body: undefined,
    tag: 'quenzo-app:org.example.beans',
  })
  expect(showAppNotification({ ...note, appId: 'org.example.peas' })).toBe('shown')
  vi.advanceTimersByTime(60_000)
  expect(showAppNotification(note)).toBe('shown')

  localStorage.setItem(key, JSON.stringify({ [note.appId]: { label: 'Old', enabled: false } }))
  expect(showAppNotification(note)).toBe('disabled')
  expect(JSON.parse(localStorage.getItem(key) ?? '')).toEqual({
    [note.appId]: { label: 'Beans', enabled: false },
  })
  vi.useRealTimers()
})

test("an App that somebody has switched off notifies the device's next user, who doesn't learn its name", () => {
  const signIn = (userId: string) => {
    pageUser.set('')
    adoptDevice(userId)
  }
  vi.stubGlobal('Notification', Object.assign(vi.fn(), { permission: 'granted' }))
  localStorage.clear()
  signIn('ann')
  setAppNotificationsEnabled(note.appId, 'Beans', false)
  forgetAppTitles()
  expect(JSON.stringify(localStorage)).not.toContain('Beans')
  signIn('bob')
  expect(showAppNotification(note)).toBe('shown')
  signIn('ann')
  expect(showAppNotification(note)).toBe('disabled')
})
