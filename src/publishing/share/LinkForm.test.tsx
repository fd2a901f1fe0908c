import { fireEvent, render, screen, within } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { LinkForm } from './LinkForm.tsx'
import type { LinkSettings, StoredLink } from './linkSettings.ts'

vi.mock('../../ui/overlays/dialogs/askToConfirm.tsx')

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

test('what is changed while a link is being saved is not lost without a question', () => {
  const link = { url: 'https://quenzo.example/share/a', settings: { expiry: undefined, password: undefined } }
  const onShare = () => new Promise<undefined>(() => {})
  const { container } = render(
    <LinkForm initial={link} read={async () => link} onShare={onShare} onWithdraw={async () => false} />,
  )
  const password = within(container).getByRole('switch')
  const save = within(container).getAllByRole('button').at(-1) ?? container
  const isAsked = () => !fireEvent(window, new Event('beforeunload', { cancelable: true }))
  fireEvent.click(password)
  expect(isAsked()).toBe(true)
  fireEvent.click(save)
  expect(isAsked()).toBe(false)
  fireEvent.click(password)
  expect(isAsked()).toBe(true)
})

test('what is changed back while a link is being saved is saved too, if its owner wants that', async () => {
  vi.mocked(askToConfirm).mockResolvedValue(true)
  let link: StoredLink = {
    url: 'https://quenzo.example/share/a',
    settings: { expiry: undefined, password: undefined },
  }
  const onShare = vi.fn(async (settings: LinkSettings) => {
    link = { ...link, settings }
    return link.url
  })
  const { container, unmount } = render(
    <LinkForm initial={link} read={async () => link} onShare={onShare} onWithdraw={async () => false} />,
  )
  const password = within(container).getByRole('switch')
  fireEvent.click(password)
  fireEvent.click(within(container).getAllByRole('button').at(-1) ?? container)
  fireEvent.click(password)
  unmount()
  await vi.waitFor(() => expect(onShare).toHaveBeenCalledTimes(2))
  expect(link.settings.password).toBeUndefined()
})
