import { expect, test } from 'vitest'
import { pageUser } from '../../../transport/session/deviceOwner.ts'
import { fakeService, jsonAnswer } from '../../../transport/testService.ts'
import { loadOwnDrafts } from './loadOwnDrafts.ts'

test('the tools of an owner wait until the service has said who that is', async () => {
  const answers = [
    jsonAnswer({ message: 'Too many requests' }, 429),
    jsonAnswer({ user: { id: 'ann' }, session: {} }),
  ]
  fakeService({ '/api/auth/get-session': async () => answers.shift() ?? Response.error() })
  await expect(loadOwnDrafts()).rejects.toMatchObject({ status: 429 })
  await loadOwnDrafts()
  expect(pageUser.get()).toBe('ann')
})
