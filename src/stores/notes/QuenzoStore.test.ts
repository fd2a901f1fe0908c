import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeProcedures, setClockAhead } from '../../transport/testProcedures.ts'

const times = { createdAt: new Date(0), updatedAt: new Date(0) }
const created = ({ content }: { content: string }) => ({ id: `id of ${content}`, ...times })
const updated = ({ id }: { id: string }) => ({ id, ...times })
const refuse = () => {
  throw new Error('Too busy', { cause: 'TOO_MANY_REQUESTS' })
}

/** The user of the device's session cookie. */
let cookie = ''

function fakeService(answers: Parameters<typeof fakeProcedures>[0]) {
  const calls = fakeProcedures(answers)
  const callProcedures = fetch
  vi.stubGlobal('fetch', async (address: string | URL, init?: RequestInit) =>
    String(address).endsWith('/get-session')
      ? Response.json({ user: { id: cookie }, session: {} })
      : callProcedures(address, init),
  )
  return calls
}

const setOnline = (isOnline: boolean) => window.dispatchEvent(new Event(isOnline ? 'online' : 'offline'))

/** Loads the tab that was opened last anew, for the next user. */
function reloadPage(userId: string) {
  window.dispatchEvent(new Event('pagehide'))
  return openPage(userId)
}

/** Opens a tab: its modules are its own, while storage, connection and service are shared. */
async function openPage(userId: string) {
  vi.resetModules()
  globalThis.store = undefined
  cookie = userId
  const { adoptDevice } = await import('../../transport/session/deviceOwner.ts')
  const { event } = await import('../../transport/event.ts')
  const { RootStore } = await import('../RootStore.ts')
  const { ToastPlugin } = await import('../toasts/Toast.ts')
  const { QuenzoStore } = await import('./QuenzoStore.ts')
  const { loadDrafts } = await import('../unsent/loadDrafts.ts')
  adoptDevice(userId)
  await loadDrafts()
  const toast = RootStore.Get(ToastPlugin)
  const success = vi.spyOn(toast, 'success').mockReturnValue('')
  vi.spyOn(toast, 'error').mockReturnValue()
  return { store: RootStore.Get(QuenzoStore), event, success }
}

const queued = (store: { offlineNotes: { content: string }[] }) =>
  store.offlineNotes.map(({ content }) => content)

beforeEach(() => {
  localStorage.clear()
  vi.spyOn(window, 'addEventListener')
})

/** Tabs of one test must not react to the connection of the next one. */
afterEach(() => {
  for (const [type, listener] of vi.mocked(window.addEventListener).mock.calls) {
    window.removeEventListener(type, listener)
  }
})

test('a new note is queued on the device while offline', async () => {
  const calls = fakeService({})
  const { store, success } = await openPage('ann')
  setOnline(false)
  const before = Date.now()
  const note = await store.upsertNote.call({ content: 'Buy milk', references: ['n1'] })
  expect(note).toMatchObject({
    isOffline: true,
    references: [{ toNoteId: 'n1' }],
    updatedAt: note?.createdAt,
  })
  expect(Number(note?.id)).toBeGreaterThanOrEqual(before)
  expect(success).toHaveBeenCalledExactlyOnceWith('saved-offline')
  expect(calls).toEqual([])
  expect(localStorage.getItem('offlineNotes')).toContain('Buy milk')
})

test('a note that does not fit into the storage is not reported as saved', async () => {
  const { store, success } = await openPage('ann')
  vi.spyOn(console, 'error').mockReturnValue()
  setOnline(false)
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  await expect(store.upsertNote.call({ content: 'Buy milk' })).rejects.toThrow()
  expect(success).not.toHaveBeenCalled()
})

test('queued notes are sent completely once online, and failed ones again later', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store } = await openPage('ann')
  setOnline(false)
  const files = [{ name: 'a.png', path: '/api/file/a', type: 'image/png', size: 1, attachmentId: 'f1' }]
  await store.upsertNote.call({ content: 'refused' })
  await store.upsertNote.call({
    content: 'whole',
    type: 1,
    isTop: true,
    references: ['n1'],
    attachments: files,
  })
  const { createdAt } = store.offlineNotes[1] ?? {}

  const isRefused = ({ content }: { content: string }) => content === 'refused'
  const calls = fakeService({
    'note.create': (note: { content: string }) => (isRefused(note) ? refuse() : created(note)),
    'note.update': updated,
  })
  setOnline(true)
  await vi.waitFor(() => expect(queued(store)).toEqual(['refused']))
  expect(calls.slice(1)).toEqual([
    [
      'note.create',
      { id: expect.any(String), content: 'whole', type: 'NOTE', references: ['n1'], attachmentIds: ['f1'] },
    ],
    [
      'note.update',
      expect.objectContaining({ id: 'id of whole', isTop: true, createdAt: new Date(createdAt ?? 0) }),
    ],
  ])

  fakeService({ 'note.list': () => ({ items: [] }), 'note.create': created, 'note.update': updated })
  const { store: reloaded } = await openPage('ann')
  await vi.waitFor(() => expect(queued(reloaded)).toEqual([]))
})

test('after a failed upload, the other notes are sent while a word is being written', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store } = await openPage('ann')
  setOnline(false)
  for (const content of ['failed', 'next']) await store.upsertNote.call({ content })
  fakeService({
    'note.create': (note: { content: string }) => (note.content === 'failed' ? refuse() : created(note)),
    'note.update': updated,
  })
  const field = document.body.appendChild(document.createElement('textarea'))
  field.focus()
  // On Android, a word lasts until a blank.
  field.dispatchEvent(new CompositionEvent('compositionstart', { bubbles: true }))
  setOnline(true)
  await vi.waitFor(() => expect(queued(store)).toEqual(['failed']))
  field.remove()
})

test('a queued note that the service never takes returns to the composer', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'endless' })
  fakeService({
    'note.create': () => {
      throw new Error('Too long', { cause: 'BAD_REQUEST' })
    },
  })
  setOnline(true)
  await vi.waitFor(() => expect(queued(store)).toEqual([]))
  expect(store.createContentStorage.value.content).toBe('endless')
})

test('queued notes are sent although the network answers only some time after the device has joined it', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'late' })
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  setOnline(true)
  await vi.advanceTimersByTimeAsync(20_000)
  fakeService({ 'note.create': created, 'note.update': updated })
  await vi.advanceTimersByTimeAsync(20_000)
  await vi.waitFor(() => expect(queued(store)).toEqual([]))
  vi.useRealTimers()
})

test.each([
  ['its update failed', { 'note.create': created, 'note.update': refuse }],
  ['the page was closed before the response', { 'note.create': () => new Promise(() => {}) }],
])('a note is sent again under its id if %s', async (_, service) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'once' })
  const lost = fakeService(service)
  setOnline(true)
  await vi.waitFor(() => expect(lost).toHaveLength(Object.keys(service).length))

  const calls = fakeService({ 'note.create': created, 'note.update': updated })
  const { store: reloaded } = await openPage('ann')
  await vi.waitFor(() => expect(queued(reloaded)).toEqual([]))
  expect(calls[0]).toEqual(lost[0])
})

test('a note that is deleted during its upload is deleted in the service too, even if that takes several attempts', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'unwanted' })
  const [note] = store.offlineNotes
  const arrival = Promise.withResolvers<object>()
  const calls = fakeService({
    'note.create': () => arrival.promise,
    'note.update': updated,
    'note.get': () => ({ content: 'unwanted' }),
    'note.trash': refuse,
  })
  setOnline(true)
  await vi.waitFor(() => expect(calls).toHaveLength(1))
  if (note) store.discardOfflineNote(note)
  expect(queued(store)).toEqual([])
  arrival.resolve(created({ content: 'unwanted' }))
  // Once after the upload, and once more for the deletion.
  await vi.waitFor(() => expect(calls.filter(([procedure]) => procedure === 'note.trash')).toHaveLength(2))

  const repeated = fakeService({ 'note.get': () => ({ content: 'unwanted' }), 'note.trash': () => null })
  const { store: reloaded } = await openPage('ann')
  await vi.waitFor(() => expect(repeated.map(([procedure]) => procedure)).toEqual(['note.get', 'note.trash']))
  await reloaded.syncOfflineNotes()
  expect(repeated).toHaveLength(2)
})

test('a note from a device whose clock is a day ahead gets the time of the service', async () => {
  const { store } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'early' })
  const calls = fakeService({ 'note.create': created, 'note.update': updated })
  setClockAhead(86_400_000)
  setOnline(true)
  await vi.waitFor(() => expect(queued(store)).toEqual([]))
  const times = calls.flatMap(([, input]) => Object(input).createdAt?.getTime() ?? [])
  // Within five seconds.
  expect(times).toEqual([expect.closeTo(Date.now() - 86_400_000, -4)])
})

test('a repeated upload takes back nothing that people have done with the note since it arrived', async () => {
  const { store } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'once' })
  const calls = fakeService({
    'note.create': (note: { content: string }) => ({ ...created(note), version: 3, trashed: true }),
    'note.update': updated,
  })
  setOnline(true)
  await vi.waitFor(() => expect(queued(store)).toEqual([]))
  expect(calls.map(([procedure]) => procedure)).toEqual(['note.create'])
})

test('several tabs that come online send each note once, and all load their lists again', async () => {
  const last = new Map<string, Promise<unknown>>()
  const request = (name: string, ...options: (() => Promise<unknown>)[]) => {
    const turn = Promise.resolve(last.get(name)).then(options.at(-1))
    last.set(
      name,
      turn.catch(() => {}),
    )
    return turn
  }
  Object.defineProperty(navigator, 'locks', {
    value: { request, query: async () => ({}) },
    configurable: true,
  })
  // The second tab tries to send its first note at once, when there is no service yet.
  vi.spyOn(console, 'error').mockReturnValue()
  const { store: first, event: firstEvents } = await openPage('ann')
  setOnline(false)
  await first.upsertNote.call({ content: 'a' })
  const { store: second, event: secondEvents } = await openPage('ann')
  setOnline(false)
  await second.upsertNote.call({ content: 'b' })

  const reloads = [firstEvents, secondEvents].map((events) => {
    const reload = vi.fn()
    events.on('tags:refresh', reload)
    return reload
  })
  const calls = fakeService({ 'note.create': created, 'note.update': updated })
  setOnline(true)
  await vi.waitFor(() => expect([...queued(first), ...queued(second)]).toEqual([]))
  expect(calls.filter(([procedure]) => procedure === 'note.create')).toHaveLength(2)
  for (const reload of reloads) await vi.waitFor(() => expect(reload).toHaveBeenCalled())
  Reflect.deleteProperty(navigator, 'locks')
})

test('a tab loads its lists when another one has sent a waiting note', async () => {
  const { store, event } = await openPage('ann')
  setOnline(false)
  await store.upsertNote.call({ content: 'a' })
  const reload = vi.fn()
  event.on('tags:refresh', reload)
  const key = Object.keys(localStorage).find((name) => name.startsWith('offlineNotes')) ?? ''
  localStorage.setItem(key, '[]')
  window.dispatchEvent(new StorageEvent('storage', { key }))
  expect(queued(store)).toEqual([])
  expect(reload).toHaveBeenCalledOnce()
})

test('an open tab does not send notes to the account of the next user', async () => {
  const { store: ann } = await openPage('ann')
  setOnline(false)
  await ann.upsertNote.call({ content: 'before' })
  const calls = fakeService({ 'note.create': created, 'note.update': updated })
  cookie = 'ben'
  setOnline(true)
  await ann.syncOfflineNotes()
  const { store: ben } = await openPage('ben')
  setOnline(true)
  await ann.upsertNote.call({ content: 'after' })
  await ann.syncOfflineNotes()
  expect([calls, queued(ben)]).toEqual([[], []])
  const { store: again } = await openPage('ann')
  expect(queued(again)).toEqual(['before', 'after'])
  // On a slow machine, uploads that are still running would disturb the next test.
  await vi.waitFor(() => expect(queued(again)).toEqual([]), { timeout: 20_000 })
})

test('the upload stops when another user signs in meanwhile', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { store: ann } = await openPage('ann')
  setOnline(false)
  for (const content of ['first', 'second']) await ann.upsertNote.call({ content })
  const calls = fakeService({
    'note.create': async (note: { content: string }) => {
      await openPage('ben')
      return created(note)
    },
    'note.update': updated,
  })
  setOnline(true)
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled(), { timeout: 20_000 })
  await ann.syncOfflineNotes()
  expect([calls.map(([procedure]) => procedure), queued(ann)]).toEqual([['note.create'], ['first', 'second']])
})

test.each([
  { end: 'a session that ends by itself', isAsked: false, text: 'Dear' },
  { end: 'a sign-out', isAsked: true, text: '' },
])('after $end the composer holds "$text"', async ({ isAsked, text }) => {
  const { store, event } = await openPage('ann')
  store.createContentStorage.save({ content: 'Dear' })
  store.createAttachmentsStorage.push({ name: 'a.png', path: '/a', type: 'image/png', size: 1 })
  store.saveEditDraft(7, 'Changed')
  store.flushContentDrafts()
  if (isAsked) event.emit('user:token', null)
  event.emit('user:signout')

  expect((await reloadPage('ben')).store.createContentStorage.value.content).toBe('')
  const { store: again } = await reloadPage('ann')
  expect(again.createContentStorage.value.content).toBe(text)
  expect(again.getEditDraft('7')?.content).toBe(isAsked ? undefined : 'Changed')
  expect(again.createAttachmentsStorage.list).toHaveLength(1)
})

test('a note has one draft, whatever the type of its id, and removing it is not debounced', async () => {
  const { store } = await openPage('ann')
  store.saveEditDraft(7, 'one')
  store.saveEditDraft('7', 'two')
  store.saveEditDraft('8', 'other')
  expect(store.editContentStorage.list).toEqual([
    { id: '7', content: 'two' },
    { id: '8', content: 'other' },
  ])
  store.removeEditDraft(7)
  expect(localStorage.getItem('editModeNotes')).toBe('[{"id":"8","content":"other"}]')
})

test('lists show only offline notes while offline, and put them first while online', async () => {
  const { store } = await openPage('ann')
  setOnline(false)
  for (const content of ['a', 'b', 'c']) await store.upsertNote.call({ content, type: 1 })
  await store.upsertNote.call({ content: 'short' })
  const page = { size: 2, filterConfig: { type: 1, isArchived: false }, offlineFilter: { type: 1 } } as const
  expect(await store.getFilteredNotes({ ...page, page: 2 })).toMatchObject([{ content: 'c' }])

  vi.spyOn(console, 'error').mockReturnValue()
  const calls = fakeService({ 'note.list': () => ({ items: [{ id: 'n1', content: 'd', ...times }] }) })
  setOnline(true)
  const shown = await store.getFilteredNotes({ ...page, page: 1 })
  expect(shown.map(({ content }) => content)).toEqual(['a', 'b', 'c', 'd'])
  expect(calls.at(-1)).toEqual(['note.list', { type: 'NOTE', limit: 2 }])
})

test('deselecting the last note ends the selection mode', async () => {
  const { store } = await openPage('ann')
  store.isMultiSelectMode = true
  for (const id of ['a', 'b', 'a']) store.onMultiSelectNote(id)
  expect([store.isMultiSelectMode, store.curMultiSelectIds]).toEqual([true, ['b']])
  store.onMultiSelectNote('b')
  expect(store.isMultiSelectMode).toBe(false)
})
