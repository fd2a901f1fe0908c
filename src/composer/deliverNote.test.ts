import { expect, test, vi } from 'vitest'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
import { NoteType } from '../contracts/notes/legacyNote.ts'
import { queryClient } from '../transport/queryClient.ts'
import { fakeProcedures } from '../transport/testProcedures.ts'
import { deliverNote } from './deliverNote.ts'

test('a note has arrived, though the connection broke and came back only after a moment', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, advanceTimeDelta: 100 })
  fakeProcedures({})
  const outcome = deliverNote({ id: 'a', content: 'Milk', files: [], references: [] })
  await vi.advanceTimersByTimeAsync(500)
  fakeProcedures({ 'note.get': () => ({ id: 'a', content: 'Milk' }) })
  await expect(outcome).resolves.toBe('arrived')
  vi.useRealTimers()
})

test('a line that another device adds while a note is sent again is not replaced', async () => {
  let arrived = { id: 'a', content: 'Milk', type: 'QUENZ', version: 1, attachments: [] }
  const calls = fakeProcedures({
    'note.get'({ id }: { id: string }) {
      if (id === 'a') return arrived
      throw new Error('This note does not exist.', { cause: 'NOT_FOUND' })
    },
    'note.update'({ onlyIfCurrent }: { onlyIfCurrent?: boolean }) {
      arrived = { ...arrived, content: 'Milk\n\nTea', version: 2 }
      if (onlyIfCurrent) throw new Error('This note has changed.', { cause: 'CONFLICT' })
      return arrived
    },
    'note.create': (note) => note,
  })
  const attempts = [{ id: 'a', content: 'Milk', attachments: [] }]
  await deliverNote({ id: 'b', content: 'Milk and bread', attempts, files: [], references: [] })
  const created = calls.find(([procedure]) => procedure === 'note.create')
  expect(created?.[1]).toMatchObject({ id: 'b', content: 'Milk and bread' })
})

test('a short note that came back without an answer, and is sent as a long one, becomes one', async () => {
  const attempt = { id: 'a', content: 'Milk', attachments: [] }
  let stored: object = { ...attempt, type: 'QUENZ', version: 1 }
  fakeProcedures({
    'note.get': () => stored,
    'note.convert': ({ toType }: { toType: string }) => (stored = { ...stored, type: toType, version: 2 }),
    'note.update': ({ content }: { content: string }) => (stored = { ...stored, content }),
  })
  const sent = { id: 'b', content: 'Milk and bread', files: [], references: [] }
  await deliverNote({ ...sent, attempts: [attempt], noteType: NoteType.NOTE })
  expect(stored).toMatchObject({ id: 'a', content: 'Milk and bread', type: 'NOTE' })
})

test('a note that is only a photo shows it before the answer', async () => {
  const answer = Promise.withResolvers<object>()
  fakeProcedures({ 'note.create': () => answer.promise })
  const key = [['note', 'list'], { input: {}, type: 'query' }]
  queryClient.setQueryData(key, { items: [] })
  const photo = { id: 'a', name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }
  const files = toEditorFiles([photo]).map((file) => ({ ...file, uploadPath: photo.path }))
  const delivery = deliverNote({ id: 'photo', content: '', files, references: [] })
  const shown = { id: 'photo', attachments: [{ id: 'a', path: '/a.png', mime: 'image/png' }] }
  await vi.waitFor(() => expect(queryClient.getQueryData(key)).toMatchObject({ items: [shown] }))
  answer.resolve(shown)
  await delivery
})
