import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

test('a column gets a width when its edge is dragged, and not by a click on it', async () => {
  const note = '| a | b |\n| --- | --- |\n| c | d |'
  const { surface, markdown } = await openEditor(note)
  const cell = surface.getByRole('cell').last()
  const position = { x: 1, y: 10 }
  // The handle comes below the pointer.
  await userEvent.click(cell, { position, force: true })
  expect(markdown()).toBe(note)
  // Without a move, the handle stays where the edge was when it was clicked.
  await userEvent.hover(cell, { position: { x: 30, y: 10 }, force: true })
  await userEvent.dragAndDrop(cell, cell, {
    sourcePosition: position,
    targetPosition: { x: 50, y: 10 },
    force: true,
  })
  expect(markdown()).toContain('layout')
})
