import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { LinkForm } from './LinkForm.tsx'

afterEach(cleanup)

const form = (password: string) => {
  const link = { url: 'https://quenzo.example/share/a', settings: { expiry: undefined, password } }
  const [onShare, onWithdraw] = [async () => undefined, async () => false]
  return <LinkForm initial={link} read={async () => link} {...{ onShare, onWithdraw }} />
}

test.each(['', 'old words', 'secret'])(
  'the password "%s", which no reader can type, is replaced',
  (password) => {
    render(form(password))
    expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'set-access-password' }).value).toMatch(
      /^\d{6}$/,
    )
    expect(screen.getByRole<HTMLButtonElement>('button', { name: 'save-changes' }).disabled).toBe(false)
  },
)

test('a code that is being typed keeps the focus when the link is read again', () => {
  const { rerender } = render(form('123456'))
  const code = screen.getByDisplayValue('123456')
  code.focus()
  rerender(form('123456'))
  expect(document.activeElement).toBe(code)
})
