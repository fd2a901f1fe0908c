import { expect, test } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { findArrived, hasArrived, joinArrived } from './returnedNotes.ts'

const milk = { id: 'a', content: 'Milk', attachments: [] }
const more = { id: 'b', content: 'Milk, bread, butter and eggs', attachments: [] }
const tea = { id: 'c', content: 'Tea', attachments: [] }

test.each([
  {
    sent: 'first words, put back',
    note: { ...milk, attempts: [more] },
    stored: more,
    isFound: true,
    has: false,
  },
  { sent: 'a change', note: { ...more, attempts: [milk] }, stored: milk, isFound: true, has: false },
  {
    sent: 'a change that arrived',
    note: { ...more, attempts: [milk] },
    stored: more,
    isFound: true,
    has: true,
  },
  { sent: 'another text', note: { ...tea, attempts: [milk] }, stored: milk, isFound: false },
  {
    sent: 'a change, as others did,',
    note: { ...more, attempts: [milk] },
    stored: tea,
    isFound: false,
  },
  {
    sent: 'a text whose note was deleted',
    note: { ...more, attempts: [more] },
    stored: more,
    isFound: false,
    has: false,
  },
])('after lost answers, $sent goes into the note that has arrived: $isFound', async (sending) => {
  const { note, stored, isFound, has } = sending
  fakeProcedures({
    // The others are in the recycle bin.
    'note.get': ({ id }: { id: string }) => ({ id, content: stored.content, trashed: id !== 'a' }),
  })
  expect((await findArrived(note))?.id).toBe(isFound ? 'a' : undefined)
  if (has !== undefined) expect(await hasArrived(note)).toBe(has)
})

test('notes that came back and are sent as one text are in the list once', async () => {
  const stored = new Map([milk, tea, more].map((note) => [note.id, { ...note, trashed: false }]))
  const calls = fakeProcedures({
    'note.get': ({ id }: { id: string }) => stored.get(id),
    'note.trash': () => null,
    'note.list': () => ({ items: [] }),
  })
  const content = [milk, tea].map((note) => note.content).join('\n\n')
  expect((await joinArrived({ id: 'd', content, attempts: [milk, tea, more] }))?.id).toBe('a')
  expect(calls.filter(([procedure]) => procedure === 'note.trash')).toEqual([['note.trash', { id: 'c' }]])
})
