import { expect, test } from 'vitest'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { noteDrafts } from './noteDrafts.ts'
import { sentNotes } from './sentNotes.ts'

const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
const photo = { name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }
const letter = { content: 'Dear Karl', suggested: '[]', type: NoteType.NOTE }

test.each([
  { draft: letter, returned: { content: '', type: NoteType.QUENZO }, becomes: letter },
  { draft: { content: '' }, returned: letter, becomes: letter },
  {
    draft: letter,
    returned: { content: 'Milk' },
    becomes: { content: 'Milk\n\nDear Karl', type: NoteType.NOTE },
  },
])('$returned.content returns to "$draft.content" with a photo: $becomes', ({ draft, returned, becomes }) => {
  text.save(draft)
  files.clear()
  sentNotes.returnToComposer({ ...returned, attachments: [photo], references: [] })
  expect([text.value, files.list]).toEqual([becomes, [photo]])
})
