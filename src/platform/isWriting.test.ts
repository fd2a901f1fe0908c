import { expect, test, vi } from 'vitest'
import { isWriting } from './isWriting.ts'

test('people who compose the first word of an empty text are writing', async () => {
  const text = document.body.appendChild(document.createElement('div'))
  text.tabIndex = 0
  text.focus()
  const fire = (type: string) => text.dispatchEvent(new CompositionEvent(type, { bubbles: true }))
  expect(isWriting()).toBe(false)
  fire('compositionstart')
  expect(isWriting()).toBe(true)
  fire('compositionend')
  await vi.waitFor(() => expect(isWriting()).toBe(false))
  text.remove()
})
