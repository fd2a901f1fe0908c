import { useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EditorOverlay } from './EditorOverlay.tsx'

/** A page with an overlay that opens another one. */
function Page() {
  const [depth, setDepth] = useState(0)
  return (
    <>
      <button type="button" onClick={() => setDepth(1)}>
        Open
      </button>
      <EditorOverlay active={depth > 0} portal label="Note" onDismiss={() => setDepth(0)}>
        <button type="button" onClick={() => setDepth(2)}>
          More
        </button>
        <EditorOverlay active={depth > 1} portal label="Inner" onDismiss={() => setDepth(1)}>
          <input aria-label="Field" onKeyDown={(event) => event.preventDefault()} />
        </EditorOverlay>
      </EditorOverlay>
    </>
  )
}

test('the focus stays in the topmost overlay, and Escape closes one at a time', async () => {
  const { container } = await render(<Page />)
  const opener = page.getByRole('button', { name: 'Open' })
  await opener.click()
  await expect.element(page.getByRole('dialog', { name: 'Note' })).toHaveFocus()
  expect(container.inert).toBe(true)

  await page.getByRole('button', { name: 'More' }).click()
  const inner = page.getByRole('dialog', { name: 'Inner' })
  await expect.element(inner).toHaveFocus()
  await page.getByLabelText('Field').click()
  await userEvent.keyboard('{Escape}')
  await expect.element(inner).toBeVisible()
  inner.element().focus()
  await userEvent.keyboard('{Escape}')
  await expect.element(inner).not.toBeInTheDocument()
  await expect.element(page.getByRole('dialog', { name: 'Note' })).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(opener).toHaveFocus()
  expect(container.inert).toBe(false)
})
