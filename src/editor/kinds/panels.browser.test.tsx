import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openEditor } from '../testEditor.tsx'

test.each([
  ['the calendar of a date', 'On <date value="2026-05-01" /> we sow', () => page.getByRole('time')],
  ['the emoji of a callout', '<callout icon="🎯">\n\nSow\n\n</callout>', () => page.getByText('🎯')],
])('after Escape in %s, the text gets the next letters', async (_, note, control) => {
  const editor = await openEditor(`${note}\n\nand water`)
  await editor.type(' beans')
  await control().first().click()
  await expect.element(page.getByRole('dialog')).toBeVisible()
  await expect.poll(() => editor.editor.api.isFocused()).toBe(false)
  await userEvent.keyboard('{Escape}!')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(editor.markdown()).toContain('!')
})
