import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { event } from '../../transport/event.ts'
import { useAttempt } from './useAttempt.tsx'

test('a form whose session has ended leads to the sign-in screen', async () => {
  const onSignOut = vi.fn()
  event.on('user:signout', onSignOut)
  const { result } = renderHook(() => useAttempt('It failed'))
  const refuse = (message: string) => act(() => result.current.run(() => Promise.reject(new Error(message))))
  await refuse('The password is too short')
  expect(result.current.problem).toBe('The password is too short')
  expect(onSignOut).not.toHaveBeenCalled()
  await refuse('Unauthorized')
  expect(result.current.problem).toBeUndefined()
  expect(onSignOut).toHaveBeenCalledOnce()
})
