import { fireEvent, render, screen } from '@testing-library/react'
import { useRef } from 'react'
import { expect, test } from 'vitest'
import { useFollowEnd } from './useFollowEnd.ts'

function Conversation() {
  const [area, column] = [useRef<HTMLElement>(null), useRef<HTMLElement>(null)]
  const asked = { conversationKey: 1, asked: 1, isOwnQuestion: true }
  const { isFollowing, reader } = useFollowEnd({ area, column, ...asked })
  return <main ref={area} aria-busy={isFollowing} {...reader} />
}

test('readers who scroll up let go of the end; the browser, when an indicator leaves, does not', () => {
  render(<Conversation />)
  const view = screen.getByRole('main')
  const resize = (scrollHeight: number) =>
    Object.defineProperty(view, 'scrollHeight', { value: scrollHeight, configurable: true })
  Object.defineProperty(view, 'clientHeight', { value: 200 })
  const isFollowing = () => view.ariaBusy === 'true'
  const isFollowingAt = (scrollTop: number) => {
    view.scrollTop = scrollTop
    fireEvent.scroll(view)
    return isFollowing()
  }
  resize(1000)
  expect(isFollowingAt(800)).toBe(true)
  resize(959)
  expect(isFollowingAt(759)).toBe(true)
  expect(isFollowingAt(719)).toBe(false)

  // A growing answer scrolls down faster than a key scrolls up.
  expect(isFollowingAt(759)).toBe(true)
  fireEvent.keyDown(view, { key: 'ArrowUp' })
  expect(isFollowing()).toBe(false)
})
