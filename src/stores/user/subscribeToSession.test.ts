import { beforeEach, expect, test, vi } from 'vitest'
import { event } from '../../transport/event.ts'
import { registerNavigate } from '../../transport/navigate.ts'
import { fakeService, jsonAnswer } from '../../transport/testService.ts'
import { DialogStore } from '../DialogStore.ts'
import { RootStore } from '../RootStore.ts'
import { subscribeToSession } from './subscribeToSession.ts'
import { UserStore } from './UserStore.ts'

const user = RootStore.Get(UserStore)
const dialog = RootStore.Get(DialogStore)
const ann = { token: 'session:ann', user: { id: 'ann' } }

const open = (path: string) => history.replaceState(null, '', path)
registerNavigate(open)

beforeEach(() => subscribeToSession())

test.each([
  { at: '/notes?tagId=1#top', ends: '/signin?redirect=%2Fnotes%3FtagId%3D1%23top', keeps: false },
  { at: '/signup', ends: '/signup', keeps: true },
  { at: '/share/x', ends: '/share/x', keeps: true },
])('when the session ends at $at, the page is $ends', ({ at, ends, keeps }) => {
  open(at)
  user.handleToken(ann)
  open(at)
  event.emit('user:signout')
  expect([window.location.pathname + window.location.search, user.isLogin]).toEqual([ends, keeps])
})

test('after "Log out", nobody is led back', () => {
  open('/notes')
  user.handleToken(ann)
  open('/notes')
  event.emit('user:token', null)
  event.emit('user:signout')
  expect([window.location.pathname, window.location.search]).toEqual(['/signin', ''])
})

test('the two-factor dialog stays open until the code is right', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const verify = vi.fn(async () => jsonAnswer({ error: 'Wrong code' }, 400))
  const requests = fakeService({ '/api/auth/verify-2fa': verify })
  open('/signin')
  event.emit('user:showTwoFactor', { userId: 'ann' })
  expect([dialog.isOpen, user.requiresTwoFactor]).toEqual([true, true])

  expect(await user.handleTwoFactorAuth('000000', 'ann')).toBe(false)
  expect([dialog.isOpen, window.location.pathname]).toEqual([true, '/signin'])

  verify.mockResolvedValue(jsonAnswer(ann))
  expect(await user.handleTwoFactorAuth('123456', 'ann')).toBe(true)
  expect(requests.at(1)?.body).toEqual({ userId: 'ann', code: '123456' })
  expect([dialog.isOpen, user.requiresTwoFactor, window.location.pathname]).toEqual([false, false, '/'])
})
