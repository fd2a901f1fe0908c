import { useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { guardHeldKeys } from './guardHeldKeys.ts'

guardHeldKeys()

/** A menu or form that takes the focus, as all do. */
function Opener({ onDelete }: { onDelete: () => void }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        More
      </button>
      {isOpen && (
        <button type="button" ref={(item) => item?.focus()} onClick={onDelete}>
          Delete
        </button>
      )}
    </>
  )
}

test('Enter that is held on a button leaves alone what it has opened', async () => {
  let deletions = 0
  await render(<Opener onDelete={() => deletions++} />)
  await userEvent.tab()
  await userEvent.keyboard('{Enter>5/}')
  await expect.element(page.getByText('Delete')).toHaveFocus()
  expect(deletions).toBe(0)
  await userEvent.keyboard('{Enter}')
  expect(deletions).toBe(1)
})

test('Enter that is held in a text writes lines', async () => {
  await render(<textarea aria-label="Text" />)
  await page.getByLabelText('Text').click()
  await userEvent.keyboard('a{Enter>3/}b')
  await expect.element(page.getByLabelText('Text')).toHaveValue('a\n\n\nb')
})
