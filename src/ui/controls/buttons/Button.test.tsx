/*
 * Checks that an `AsyncButton` whose action is running calls neither its click handler nor the
 * form's submit handler, and is still the focused element.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AsyncButton } from './Button.tsx'

test('a loading button ignores clicks, submits no form and keeps the focus', () => {
  const press = vi.fn()
  const submit = vi.fn()
  const form = (isLoading: boolean) => (
    <form onSubmit={submit}>
      <AsyncButton type="submit" isLoading={isLoading} onClick={press}>
        Save
      </AsyncButton>
    </form>
  )
  const { rerender } = render(form(false))
  const button = screen.getByRole('button')
  button.focus()
  // The same tree is rendered again, so the button stays mounted while its state changes.
  rerender(form(true))
  button.click()
  expect(press).not.toHaveBeenCalled()
  expect(submit).not.toHaveBeenCalled()
  expect(document.activeElement).toBe(button)
})
