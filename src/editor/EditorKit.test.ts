import { expect, test } from 'vitest'
import { blockTags } from '../contracts/notes/blockTags.ts'
import { createNoteEditor } from './createNoteEditor.ts'
import { EditorStaticKit } from './files/static/EditorStaticKit.tsx'

test('every block that notes store as a tag has an element, and one for exported files', () => {
  const missingIn = (keys: string[]) => blockTags.filter((tag) => !keys.includes(tag))
  expect(missingIn(Object.keys(createNoteEditor('').plugins)), 'Add it to EditorKit.ts').toEqual([])
  const exported = EditorStaticKit.map(({ key }) => key)
  expect(missingIn(exported), 'Add it to files/static/EditorStaticKit.tsx').toEqual([])
})
