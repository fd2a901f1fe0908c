import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { LinkForm } from './LinkForm.tsx'

test('a code that is being typed keeps the focus when the link is read again', () => {
  const form = () => {
    const settings = { expiry: undefined, password: '123456' }
    const link = { url: 'https://quenzo.example/share/a', settings }
    const [onShare, onWithdraw] = [async () => undefined, async () => false]
    return <LinkForm initial={link} read={async () => link} {...{ onShare, onWithdraw }} />
  }
  const { rerender } = render(form())
  const code = screen.getByDisplayValue('123456')
  code.focus()
  rerender(form())
  expect(document.activeElement).toBe(code)
})
