import { expect, test } from 'vitest'
import { matchesQuery } from './noteListQuery.ts'
import { buildOptimisticNote } from './optimisticNote.ts'

test('a note whose picture is attached to another one stays among those with files', () => {
  const note = buildOptimisticNote({ content: '![Beans](/api/file/beans.png)' })
  expect(matchesQuery(note, { hasFile: true })).toBe(true)
})
