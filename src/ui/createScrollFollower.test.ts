import { expect, test } from 'vitest'
import { createScrollFollower } from './createScrollFollower.ts'

/** An element of 1,000 px in a window of 200, and frames that the test runs. Like browsers, it keeps whole pixels. */
function setUp(scrollTop = 0) {
  const element = document.createElement('div')
  Object.defineProperties(element, {
    scrollHeight: { value: 1000 },
    clientHeight: { value: 200 },
    scrollTop: {
      get: () => scrollTop,
      set(next: number) {
        scrollTop = Math.trunc(next)
      },
    },
  })
  let next: ((time: number) => void) | undefined
  let time = 0
  const follower = createScrollFollower({
    requestFrame: (step) => {
      next = step
      return 1
    },
    cancelFrame: () => {
      next = undefined
    },
  })
  const runFrame = (elapsed = 16) => {
    time += elapsed
    const step = next
    next = undefined
    step?.(time)
    return element.scrollTop
  }
  return { element, follower, runFrame }
}

test('moves to the end, never faster than the eye can follow', () => {
  const { element, follower, runFrame } = setUp()
  follower.follow(element)
  let before = 0
  for (let frame = 0; follower.isRunning(); frame++) {
    const now = runFrame(frame === 3 ? 500 : 16)
    expect(now - before).toBeLessThanOrEqual(32 * 1.25)
    expect(frame).toBeLessThan(500)
    before = now
  }
  expect(before).toBe(800)
})

test.each([
  ['beyond the end', 5000, 800],
  ['above the top', -50, 0],
])('a target %s is reached at once if asked, and stays inside', (_, target, expected) => {
  const { element, follower } = setUp(300)
  follower.follow(element, { immediate: true, targetScrollTop: () => target })
  expect(element.scrollTop).toBe(expected)
  expect(follower.isRunning()).toBe(false)
})
