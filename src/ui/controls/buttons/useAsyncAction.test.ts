/*
 * Checks that `useAsyncAction` passes a rejection on to the caller and still resets its running
 * flag, so that a second call reaches the action again.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useAsyncAction } from './useAsyncAction.ts'

test('an action that failed can be run again', async () => {
  const action = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(undefined)
  const { result } = renderHook(() => useAsyncAction(action))
  await act(() => expect(result.current[1]()).rejects.toThrow('offline'))
  expect(result.current[0]).toBe(false)
  await act(() => result.current[1]())
  expect(action).toHaveBeenCalledTimes(2)
})
