/*
 * Opens a note with two removed paragraphs in a row, accepts the first, and checks that the card
 * closes and the second is left as it was.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../testEditor.tsx'

/**
 * The text is also the id, so the two paragraphs are separate suggestions.
 */
const removed = (text: string) => ({
  type: 'p',
  suggestion: { id: text, type: 'remove', userId: 'ada', createdAt: 1 },
  children: [{ text }],
})

test('a double click accepts one removed paragraph, and not the next, which takes its place', async () => {
  const blocks = [removed('One'), removed('Two'), { type: 'p', children: [{ text: 'Three' }] }]
  const { editor } = await openEditor('Three', { suggested: JSON.stringify(blocks) })
  await page.getByRole('button', { name: 'Comments and suggestions: 1' }).first().click()
  const accept = page.getByRole('button', { name: 'Accept suggestion' })
  await accept.click()
  await expect.element(accept).not.toBeInTheDocument()
  expect(editor.children).toMatchObject(blocks.slice(1))
})
