import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

const best = page.getByRole('option', { selected: true })

// Before the others, which load the emoji.
test('finds the first emoji of a visit, even if Enter comes before all emoji have loaded', async () => {
  const editor = await openEditor()
  await editor.type(':smile{Enter}')
  await expect.poll(editor.markdown).toBe('😄')
})

test('finds an emoji by its name, even if Enter comes before the search', async () => {
  const editor = await openEditor()
  await editor.type('Go :')
  await expect.element(page.getByRole('combobox')).toHaveFocus()
  expect(page.getByRole('listbox').elements()).toEqual([])
  await editor.type('thumbs')
  await expect.element(best).toBeVisible()
  await editor.type(' up')
  await expect.element(best).toHaveTextContent('👍 Thumbs Up')
  await editor.type('{Enter} :r')
  await expect.element(best).toBeVisible()
  await editor.type('ocket:{Enter}!')
  expect(editor.markdown()).toBe('Go 👍 🚀!')
})

test('shows when nothing is found, and Enter then starts a new line', async () => {
  const editor = await openEditor()
  await editor.type(':qqq')
  await expect.element(page.getByText('No results')).toBeVisible()
  await editor.type('{Enter}next')
  expect(editor.markdown()).toBe(':qqq\n\nnext')
})

test.each([
  ['fine :) and on{Enter}next', 'fine :) and on\n\nnext'],
  ['fine :D so{Enter}next', 'fine :D so\n\nnext'],
  ['Note : cat{Enter}next', 'Note : cat\n\nnext'],
  ['so :{Enter}next', 'so :\n\nnext'],
  ['a :smile: b', 'a :smile: b'],
  ['`a :b` c', '`a :b` c'],
  ['at 10:30', 'at 10:30'],
  ['still open :smi', 'still open :smi'],
])('%s stays text', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})
