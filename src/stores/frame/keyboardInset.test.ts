/*
 * Checks the two CSS lengths on the root element, first measured from a stubbed visual viewport,
 * then taken from the keyboard events of the iOS application. Both tests share one document, so
 * each ends by uninstalling, which sets the lengths back to 0px.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { installKeyboardInset } from './keyboardInset.ts'

const { documentElement: root } = document
const insets = () =>
  ['--keyboard-inset', '--keyboard-center-offset'].map((name) => root.style.getPropertyValue(name))

const stubViewport = (height: number) => {
  const viewport = Object.assign(new EventTarget(), { height, offsetTop: 0 })
  vi.stubGlobal('visualViewport', viewport)
  vi.stubGlobal('innerHeight', 844)
  return viewport
}

afterEach(() => {
  window.quenzoPhone = undefined
})

test('sets the height that the keyboard covers', () => {
  vi.useFakeTimers()
  const viewport = stubViewport(500)
  const uninstall = installKeyboardInset()
  // 844 - 500 - 0 = 344, and half of it is 172. The first measurement needs no frame.
  expect(insets()).toEqual(['344px', '172px'])
  viewport.height = 843.4
  viewport.dispatchEvent(new Event('resize'))
  vi.advanceTimersToNextFrame()
  expect(insets()).toEqual(['0px', '0px'])
  // This resize only schedules a frame. Uninstalling has to cancel it, or 344px would return after
  // the cleanup.
  viewport.height = 500
  viewport.dispatchEvent(new Event('resize'))
  uninstall()
  vi.advanceTimersToNextFrame()
  expect(insets()).toEqual(['0px', '0px'])
  vi.useRealTimers()
})

test('uses the height from the iOS application, whose viewport resizes late', () => {
  window.quenzoPhone = { platform: 'ios', call: async () => ({}) }
  stubViewport(844)
  const uninstall = installKeyboardInset()
  window.dispatchEvent(new CustomEvent('keyboardWillShow', { detail: { keyboardHeight: 301 } }))
  // Half of 301 is 150.5, which rounds up to 151.
  expect([...insets(), root.hasAttribute('data-ios-keyboard-bridge')]).toEqual(['301px', '151px', true])
  window.dispatchEvent(Object.assign(new Event('keyboardWillShow'), { keyboardHeight: 200 }))
  expect(insets()[0]).toBe('200px')
  uninstall()
  expect([...insets(), root.hasAttribute('data-ios-keyboard-bridge')]).toEqual(['0px', '0px', false])
})
