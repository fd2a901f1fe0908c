import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { LinkForm } from './LinkForm.tsx'

afterEach(cleanup)

const form = (password: string, expiry?: Date) => {
  const link = { url: 'https://quenzo.example/share/a', settings: { expiry, password } }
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

test('a link that has ended is not copied before its new end is saved', async () => {
  vi.setSystemTime('2026-05-12T12:00')
  onTestFinished(() => void vi.useRealTimers())
  const end = new Date('2026-05-10T12:00')
  render(form('123456', end))
  fireEvent.click(screen.getByRole('button', { name: formatDigits(end) }))
  fireEvent.click(await screen.findByRole('button', { name: /May 20/ }))
  await screen.findByText('link-changes-not-saved')
  expect(screen.queryByRole('textbox', { name: 'share-link' })).toBeNull()
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'save-changes' }).disabled).toBe(false)
})
