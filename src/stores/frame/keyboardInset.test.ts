import { afterEach, expect, test, vi } from 'vitest'
import { installKeyboardInset } from './keyboardInset.ts'

const { documentElement: root } = document
const shown = () =>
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

test('tells how much of the page the keyboard covers', () => {
  vi.useFakeTimers()
  const viewport = stubViewport(500)
  const end = installKeyboardInset()
  expect(shown()).toEqual(['344px', '172px'])
  viewport.height = 843.4
  viewport.dispatchEvent(new Event('resize'))
  vi.advanceTimersToNextFrame()
  expect(shown()).toEqual(['0px', '0px'])
  viewport.height = 500
  viewport.dispatchEvent(new Event('resize'))
  end()
  vi.advanceTimersToNextFrame()
  expect(shown()).toEqual(['0px', '0px'])
  vi.useRealTimers()
})

test('believes the iOS application, whose viewport shrinks late', () => {
  window.quenzoPhone = { platform: 'ios', call: async () => ({}) }
  stubViewport(844)
  const end = installKeyboardInset()
  window.dispatchEvent(new CustomEvent('keyboardWillShow', { detail: { keyboardHeight: 301 } }))
  expect([...shown(), root.hasAttribute('data-ios-keyboard-bridge')]).toEqual(['301px', '151px', true])
  window.dispatchEvent(Object.assign(new Event('keyboardWillShow'), { keyboardHeight: 200 }))
  expect(shown()[0]).toBe('200px')
  end()
  expect([...shown(), root.hasAttribute('data-ios-keyboard-bridge')]).toEqual(['0px', '0px', false])
})
