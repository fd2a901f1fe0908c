import { expect, test, vi } from 'vitest'
import { noteDrafts } from '../stores/unsent/noteDrafts.ts'
import { sentNotes } from '../stores/unsent/sentNotes.ts'
import { fakeProcedures } from '../transport/testProcedures.ts'
import { resumeSentNotes } from './resumeSent.ts'

test('a note that waited for its photo comes back although neither the device nor the service answers', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('indexedDB', { open: () => ({}) })
  vi.spyOn(console, 'warn').mockReturnValue()
  fakeProcedures({ 'note.get': () => new Promise(() => {}) })
  const note = {
    id: 'a',
    content: 'Blackboard',
    attachments: [],
    references: [],
    sentAt: 0,
    waiting: ['photo'],
  }
  sentNotes.interrupted.push(note)
  const stop = resumeSentNotes()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(noteDrafts.createContentStorage.value.content).toBe('Blackboard')
  stop()
  vi.useRealTimers()
})
