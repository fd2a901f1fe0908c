import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { keyboardGuard } from './KeyboardGuard.ts'

function appear() {
  const frame = document.body.appendChild(document.createElement('iframe'))
  const view = { frame, isShielded: false }
  keyboardGuard.guard(frame, {
    setShielded: (isShielded) => {
      view.isShielded = isShielded
    },
    onFocusChange: () => {},
    hide: () => {},
    resume: () => {},
  })
  return view
}

test('an App that appears while a key opens a form gets nothing of what is typed there', async () => {
  appear()
  const button = document.body.appendChild(document.createElement('button'))
  const password = document.body.appendChild(document.createElement('input'))
  button.addEventListener('click', () => password.focus())
  button.focus()
  await userEvent.keyboard('{Enter}')
  expect(document.activeElement).toBe(password)
  expect(appear().isShielded).toBe(true)
})

test('an App that is still loading stays open while its user silences a screen reader or scrolls', async () => {
  const view = appear()
  document.body.appendChild(document.createElement('button')).focus()
  keyboardGuard.open(view.frame)
  await userEvent.keyboard('{Control}{ArrowDown}')
  expect(view.isShielded).toBe(false)
  await userEvent.keyboard('a')
  expect(view.isShielded).toBe(true)
})

test('the first click in an App counts for somebody who comes from a button or a closed dialog with the mouse', async () => {
  const view = appear()
  const shield = document.body.appendChild(document.createElement('div'))
  shield.className = 'view-shield'
  const move = () => shield.dispatchEvent(new PointerEvent('pointermove', { bubbles: true }))
  const field = document.body.appendChild(document.createElement('input'))
  document.body.appendChild(document.createElement('button'))
  field.focus()
  move()
  expect(view.isShielded).toBe(true)
  await userEvent.keyboard('{Tab}')
  expect(view.isShielded).toBe(true)
  move()
  expect(view.isShielded).toBe(false)
  field.focus()
  move()
  expect(view.isShielded).toBe(true)
  field.remove()
  move()
  expect(view.isShielded).toBe(false)
  // The next move may still be reported for the frame, and counts as one in the view.
  const { previousElementSibling: frame } = shield
  frame?.dispatchEvent(new PointerEvent('pointermove', { bubbles: true }))
  expect(view.isShielded).toBe(false)
  document.body.dispatchEvent(new PointerEvent('pointermove', { bubbles: true }))
  expect(view.isShielded).toBe(true)
})

test('a finger needs no second tap in an App, unless somebody is typing', () => {
  const view = appear()
  const tap = (target: HTMLElement) =>
    target.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'touch' }))
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  tap(field)
  expect(view.isShielded).toBe(true)
  const button = document.body.appendChild(document.createElement('button'))
  button.focus()
  expect(view.isShielded).toBe(false)
})
