import { expect, test } from 'vitest'
import { changeToolForm, clearToolDraft, toolIdFor } from './toolDraft.ts'

test('a tool that is saved again after a lost answer has the same id, and the next one another', () => {
  changeToolForm({ name: 'Pirate' })
  const id = toolIdFor('Write like a pirate')
  expect(toolIdFor('Write like a pirate.')).toBe(id)
  const other = toolIdFor('Summarize in one line')
  expect(other).not.toBe(id)
  clearToolDraft()
  expect(toolIdFor('Summarize in one line')).not.toBe(other)
})
