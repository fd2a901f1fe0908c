import { expect, test, vi } from 'vitest'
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
  let arrived = { id: 'a', content: 'Milk', version: 1, attachments: [] }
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
