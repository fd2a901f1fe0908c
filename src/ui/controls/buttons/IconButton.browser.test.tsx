/*
 * Runs `IconButton` in a real browser, with styles and translations loaded, and checks its name,
 * tooltip, loading state and string icons. The tests share one locator, which finds the button by
 * its translated name at each use, and so fits whichever button the current test has rendered.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { IconButton } from './IconButton.tsx'

const button = page.getByRole('button', { name: 'Close' })

beforeAll(async () => {
  await initTranslations()
})

test('is labelled by its tooltip, and while loading it shows a spinner and ignores clicks', async () => {
  const press = vi.fn()
  const { rerender } = await render(<IconButton icon="tabler:x" size={20} tooltip="close" />)
  await button.hover()
  await expect.element(page.getByText('Close')).toBeVisible()
  await rerender(<IconButton icon="tabler:x" size={20} tooltip="close" loading onClick={press} />)
  // The width is the default `containerSize`, 20 + 8 = 28, so the spinner does not resize the
  // button.
  await expect.element(button).toHaveProperty('offsetWidth', 28)
  expect(button.element().querySelector('[data-iconly-flat]')).toBeNull()
  // `force` skips the checks that precede a click, as the button has `aria-disabled` while it
  // loads.
  await button.click({ force: true })
  expect(press).not.toHaveBeenCalled()
})

test('its tooltip makes way for what people write while the pointer rests there', async () => {
  await render(
    <>
      <IconButton icon="tabler:x" size={20} tooltip="close" />
      <textarea />
    </>,
  )
  page.getByRole('textbox').element().focus()
  await button.hover()
  await expect.element(page.getByText('Close')).toBeVisible()
  await userEvent.keyboard('a')
  await expect.element(page.getByText('Close')).not.toBeInTheDocument()
})

test('a press on its tooltip is none on the button', async () => {
  const press = vi.fn()
  // The tooltip is a React child of the button, so its events would bubble to these handlers, even
  // out of a portal.
  await render(<IconButton icon="tabler:x" size={20} tooltip="close" onClick={press} onMouseDown={press} />)
  await button.hover()
  await page.getByText('Close').click()
  expect(press).not.toHaveBeenCalled()
})

test('inserts a string as markup only when it starts with "<svg"', async () => {
  const { rerender } = await render(<IconButton icon="<svg><circle /></svg>" tooltip="close" />)
  expect(button.element().querySelector('circle')).not.toBeNull()
  // This string contains "svg" but does not start with "<svg", so it goes to `Icon` as an id.
  await rerender(<IconButton icon="<img alt='svg'>" tooltip="close" />)
  expect(button.element().querySelector('img')).toBeNull()
})
