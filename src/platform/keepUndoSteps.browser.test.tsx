import { useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { keepUndoSteps } from './keepUndoSteps.ts'

function Field() {
  const [text, setText] = useState('so')
  return <textarea value={text} onChange={({ target }) => setText(target.value)} />
}

test('undo takes back what was typed in a textarea at once', async () => {
  keepUndoSteps()
  await render(<Field />)
  const field = page.getByRole('textbox')
  await field.click()
  await userEvent.keyboard(' it is')
  await expect.element(field).toHaveValue('so it is')
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.element(field).toHaveValue('so')
})

test("an App's text comes into an empty textarea that has only been clicked", async () => {
  keepUndoSteps()
  const { rerender } = await render(<textarea defaultValue="" />)
  const field = page.getByRole('textbox')
  await field.click()
  await rerender(<textarea defaultValue="new" />)
  await expect.element(field).toHaveValue('new')
})

test.each(['textarea', 'div'] as const)(
  'undo in an empty search field leaves what was typed in a %s',
  async (Text) => {
    keepUndoSteps()
    await render(
      <>
        <Text contentEditable={Text === 'div'} suppressContentEditableWarning data-testid="text" />
        <input type="search" />
      </>,
    )
    const text = page.getByTestId('text')
    await text.click()
    await userEvent.keyboard('words')
    await page.getByRole('searchbox').click()
    await userEvent.keyboard('{Control>}z{/Control}')
    const element = text.element()
    expect(element instanceof HTMLTextAreaElement ? element.value : element.textContent).toBe('words')
  },
)
