import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useFollowEnd } from './useFollowEnd.ts'

test('readers who scroll up let go of the end; the browser, when an indicator leaves, does not', () => {
  const element = document.createElement('div')
  const resize = (scrollHeight: number) =>
    Object.defineProperty(element, 'scrollHeight', { value: scrollHeight, configurable: true })
  Object.defineProperty(element, 'clientHeight', { value: 200 })
  resize(1000)
  const elements = { area: { current: element }, column: { current: null } }
  const asked = { conversationKey: 1, questionCount: 1, isOwnQuestion: true }
  const { result } = renderHook(() => useFollowEnd({ ...elements, ...asked }))
  const isFollowingAt = (scrollTop: number) => {
    element.scrollTop = scrollTop
    act(() => result.current.reader.onScroll())
    return result.current.isFollowing
  }
  expect(isFollowingAt(800)).toBe(true)
  resize(959)
  expect(isFollowingAt(759)).toBe(true)
  expect(isFollowingAt(719)).toBe(false)
})
