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
