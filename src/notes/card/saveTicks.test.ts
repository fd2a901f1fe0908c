import { afterEach, expect, test, vi } from 'vitest'
import { wouldAskBeforeUnload } from '../../platform/askBeforeUnload.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { toOfflineNote } from '../../stores/unsent/offlineNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { changeTicks, offerUndo, saveStoredTicks } from './saveTicks.ts'
import { currentText, unsavedTexts } from './unsavedTexts.ts'

afterEach(() => vi.restoreAllMocks())

/** Lets the ticks of a test without a connection arrive. */
async function reconnect(content: string) {
  fakeProcedures({
    'note.get': () => ({ id: 'a', content }),
    'note.update': (note: object) => ({ id: 'a', ...note }),
  })
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(unsavedTexts.size).toBe(0))
}

test('a tap on a task that was partly done can be taken back, and leaves what has changed since', async () => {
  const say = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const note = { id: 'a', content: '- [ ] Party\n  - [x] cups\n  - [ ] cake' }
  const ticked = note.content.replaceAll('[ ]', '[x]')
  let stored = note.content
  fakeProcedures({
    'note.get': () => ({ id: 'a', content: stored }),
    'note.update': ({ content }: { content: string }) => {
      stored = content
      return { id: 'a', content }
    },
  })
  offerUndo(note, [note.content, ticked])
  await changeTicks(note, ticked)
  stored = `Written elsewhere\n${stored}`
  await say.mock.lastCall?.[1]?.()
  expect(stored).toBe(`Written elsewhere\n${note.content}`)
})

test('a tap on a note that waits for a connection can be taken back once the note has been uploaded', async () => {
  const say = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const { offlineNoteStorage } = RootStore.Get(QuenzoStore)
  const content = '- [ ] Party\n  - [x] cups\n  - [ ] cake'
  const ticked = content.replaceAll('[ ]', '[x]')
  const note = { id: '1', content, isOffline: true as const }
  offlineNoteStorage.save([{ ...toOfflineNote(note, 1), serviceId: 'a' }])
  offerUndo(note, [content, ticked])
  await changeTicks(note, ticked)
  offlineNoteStorage.save([])
  const update = vi.fn((change: { content: string }) => ({ ...change, id: 'a' }))
  fakeProcedures({ 'note.get': () => ({ id: 'a', content: ticked }), 'note.update': update })
  await say.mock.lastCall?.[1]?.()
  expect(update).toHaveBeenCalledWith(expect.objectContaining({ id: 'a', content }))
})

test('ticks that a full device does not store are not called saved, and closing the page asks', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const waits = vi.spyOn(console, 'warn').mockReturnValue()
  const say = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const storage = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  fakeProcedures({})
  void changeTicks({ id: 'a', content: '- [ ] Beans' }, '- [x] Beans')
  await vi.waitFor(() => expect(waits).toHaveBeenCalled())
  expect(wouldAskBeforeUnload()).toBe(true)
  expect(say).not.toHaveBeenCalled()
  storage.mockRestore()
  await reconnect('- [ ] Beans')
  expect(wouldAskBeforeUnload()).toBe(false)
})

test('without a connection, a card shows what all closed windows have ticked', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const request = (_name: string, _options: object, task: (lock: object) => unknown) => task({})
  vi.stubGlobal('navigator', Object.create(navigator, { locks: { value: { request } } }))
  fakeProcedures({})
  const content = '- [ ] Beans\n- [ ] Corn'
  const tickIn = (window: string, task: string) => ({
    id: `a ${window}`,
    noteId: 'a',
    ticks: [[content, content.replace(`[ ] ${task}`, `[x] ${task}`)]],
  })
  localStorage.setItem('unsavedTicks:', JSON.stringify([tickIn('one', 'Beans'), tickIn('two', 'Corn')]))
  saveStoredTicks()
  await vi.waitFor(() => expect(currentText({ id: 'a', content })).toBe('- [x] Beans\n- [x] Corn'))
  await reconnect(content)
})
