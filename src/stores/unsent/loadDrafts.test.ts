import { beforeEach, expect, test, vi } from 'vitest'

/** The locks of all windows. */
const held = new Set<string>()

beforeEach(() => {
  localStorage.clear()
  held.clear()
  Object.defineProperty(navigator, 'locks', {
    configurable: true,
    value: {
      query: async () => ({ pending: [], held: [...held].map((name) => ({ name })) }),
      async request(name: string, options: unknown, task?: (lock: object | null) => unknown) {
        if (task) return task(held.has(name) ? null : {})
        held.add(name)
        if (typeof options === 'function') await options()
        held.delete(name)
      },
    },
  })
  return () => Reflect.deleteProperty(navigator, 'locks')
})

const file = { path: '/a.png', type: 'image/png', size: 1 }

/** Opens a window: its modules are its own, while the storage is shared. */
async function openWindow() {
  vi.resetModules()
  const { windowId } = await import('../../platform/windowLock.ts')
  const { adoptDevice } = await import('../../transport/session/deviceOwner.ts')
  const { fieldDraft, keepWhileSending } = await import('./messageDrafts.ts')
  const { loadDrafts } = await import('./loadDrafts.ts')
  const { noteDrafts } = await import('./noteDrafts.ts')
  const { sentNotes } = await import('./sentNotes.ts')
  adoptDevice('ann')
  await loadDrafts()
  const close = () => void held.delete(`quenzo-window-${windowId}`)
  const draft = fieldDraft('comment')
  const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
  return {
    id: windowId,
    /** Writes the next note. */
    note(content: string) {
      text.save({ content })
      files.save([{ ...file, name: content, attachmentId: content }])
      noteDrafts.flushContentDrafts()
    },
    sendNote: (content: string) =>
      sentNotes.saveSentNote({ id: content, content, attachments: [], references: [], sentAt: 0 }),
    readNote: () => [text.value.content, ...files.list.map(({ name }) => name)],
    write: (content: string) => draft.change({ content, attempt: undefined }),
    /** The message is sent, and no answer comes. */
    lose: (content: string) => draft.change({ content, attempt: { id: content, content } }),
    next: draft.next,
    read: () => draft.read().content,
    send: () => keepWhileSending({ field: 'comment', content: draft.read().content }),
    close,
    /** Of the window that was opened last. Takes until it knows which others are closed. */
    async reload({ isFieldOpen = false } = {}) {
      window.dispatchEvent(new Event('pagehide'))
      close()
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
      const reloaded = await openWindow()
      if (isFieldOpen) reloaded.read()
      await vi.advanceTimersByTimeAsync(5000)
      vi.useRealTimers()
      return reloaded
    },
  }
}

test('what a closed window has left goes to one of the others, and each keeps its own words', async () => {
  const first = await openWindow()
  first.write('left')
  first.close()
  const [second, third] = [await openWindow(), await openWindow()]
  expect([second.read(), third.read()]).toEqual(['left', ''])
  second.write('left and found')
  third.write('mine')
  expect([second.read(), third.read()]).toEqual(['left and found', 'mine'])
})

test('after a sign-in, the next page has at once what a closed window has left', async () => {
  const [first, signIn] = [await openWindow(), await openWindow()]
  first.note('left')
  for (const left of [first, signIn]) left.close()
  window.dispatchEvent(new Event('pagehide'))
  vi.stubGlobal('performance', { getEntriesByType: () => [{ type: 'navigate' }] })
  expect((await openWindow()).readNote()).toEqual(['left', 'left'])
})

test('a note on its way returns to another window only if its own is closed', async () => {
  const first = await openWindow()
  first.sendNote('Milk')
  const second = await openWindow()
  first.close()
  const third = await openWindow()
  // It asks the service twice.
  await vi.waitFor(() => expect(third.readNote()).toEqual(['Milk']), 10_000)
  expect(second.readNote()).toEqual([''])
})

test('a small window of the desktop application takes over nothing', async () => {
  const first = await openWindow()
  first.note('left')
  first.close()
  window.quenzoDesktop = { platform: 'linux', signIn: async () => ({ ok: true }) }
  window.history.replaceState(null, '', '/desktop-companion')
  const companion = await openWindow()
  window.history.replaceState(null, '', '/')
  expect([companion.readNote(), (await openWindow()).readNote()]).toEqual([[''], ['left', 'left']])
  delete window.quenzoDesktop
})

/** Leaves no room on the device for more than it has. */
function fillDevice() {
  const size = () => Object.entries(localStorage).join('').length
  const room = size()
  const { setItem } = Storage.prototype
  return vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
    const former = this.getItem(key)
    setItem.call(this, key, value)
    if (this === sessionStorage || size() <= room) return
    if (former === null) this.removeItem(key)
    else setItem.call(this, key, former)
    throw new Error('Full')
  })
}

test('a full device still has room for what a closed window has left', async () => {
  const first = await openWindow()
  first.note('left')
  first.close()
  const full = fillDevice()
  const second = await openWindow()
  const reloaded = await second.reload()
  full.mockRestore()
  expect(reloaded.readNote()).toEqual(['left', 'left'])
})

test('a full device still has room for a note that comes back', async () => {
  const first = await openWindow()
  first.sendNote('Milk and bread')
  first.close()
  const full = fillDevice()
  const second = await openWindow()
  await vi.waitFor(() => expect(second.readNote()).toEqual(['Milk and bread']), 10_000)
  second.close()
  full.mockRestore()
  expect((await openWindow()).readNote()).toEqual(['Milk and bread'])
})

test('what was begun in two windows that are closed now is in the next one', async () => {
  const [first, second] = [await openWindow(), await openWindow()]
  first.write('one')
  second.write('two')
  for (const left of [first, second]) left.close()
  expect((await openWindow()).read().split('\n\n').sort()).toEqual(['one', 'two'])
})

test('windows that write at the same moment do not write over each other', async () => {
  const [first, second] = [await openWindow(), await openWindow()]
  const known = new Map(Object.entries(localStorage))
  first.write('one')
  first.note('Milk')
  // It has not heard yet what the other one stored.
  const late = vi.spyOn(Storage.prototype, 'getItem').mockImplementation((key) => known.get(key) ?? null)
  second.write('two')
  second.note('Tea')
  late.mockRestore()
  for (const left of [first, second]) left.close()
  const next = await openWindow()
  expect(next.read()).toMatch(/one\n\ntwo|two\n\none/)
  expect(next.readNote()[0]).toMatch(/Milk\n\nTea|Tea\n\nMilk/)
})

test('what earlier versions stored of all windows goes to the next one, but for those that are open', async () => {
  held.add('quenzo-window-open')
  const windows = ['open', 'closed', undefined]
  const messages = windows.map((window) => ({
    id: `from ${window}`,
    field: 'comment',
    window,
    content: `${window}`,
  }))
  localStorage.messageDrafts = JSON.stringify(messages)
  localStorage.createModeNote = '{"content":"Milk\\n\\nTea","pages":{"open":"Milk","closed":"Tea"}}'
  localStorage.createModeAttachments = JSON.stringify(
    windows.map((window) => ({ ...file, name: `${window}.png`, path: `/${window}`, window })),
  )
  const next = await openWindow()
  expect(next.read().split('\n\n').sort()).toEqual(['closed', 'undefined'])
  expect(next.readNote().sort()).toEqual(['Tea', 'closed.png', 'undefined.png'])
  held.clear()
  const last = await openWindow()
  expect([last.read(), last.readNote()]).toMatchObject([/open/, expect.arrayContaining(['open.png'])])
})

test('an older copy under the common key of earlier versions replaces no newer words', async () => {
  const first = await openWindow()
  first.note('Milk and tea')
  localStorage.createModeNote = JSON.stringify({ content: 'Milk', pages: { [first.id]: 'Milk' } })
  localStorage.createModeAttachments = JSON.stringify([
    { ...file, name: 'Milk', attachmentId: 'Milk and tea', window: first.id },
  ])
  expect((await first.reload()).readNote()).toEqual(['Milk and tea', 'Milk and tea'])
})

test('words from a closed window come before those that the reloaded one has itself', async () => {
  const first = await openWindow()
  const second = await openWindow()
  second.write('mine')
  first.write('left')
  first.close()
  const reloaded = await second.reload()
  expect(reloaded.read()).toBe('left\n\nmine')
  reloaded.write('')
  expect((await reloaded.reload()).read()).toBe('')
})

test('words from a closed window appear in an open and empty field', async () => {
  const first = await openWindow()
  const second = await openWindow()
  first.write('left')
  first.close()
  const reloaded = await second.reload({ isFieldOpen: true })
  expect(reloaded.read()).toBe('left')
})

test('comments that may both have arrived stay apart, and the second follows when the first was sent', async () => {
  const first = await openWindow()
  const second = await openWindow()
  first.lose('left')
  second.lose('mine')
  first.close()
  const reloaded = await second.reload()
  expect(reloaded.read()).toBe('mine')
  reloaded.write('')
  reloaded.next()
  expect(reloaded.read()).toBe('left')
})

test('words that are being sent show in no field, and in the next window if this one is closed', async () => {
  const first = await openWindow()
  first.write('sent')
  first.send()
  first.write('')
  expect(first.read()).toBe('')
  first.close()
  expect((await openWindow()).read()).toBe('sent')
})

test('an owner who edits a post on the blog leaves a begun note to the next composer', async () => {
  const first = await openWindow()
  first.note('begun')
  first.close()
  history.replaceState(null, '', '/@ann/n/1')
  const blog = await openWindow()
  history.replaceState(null, '', '/')
  expect(blog.readNote()).toEqual([''])
  expect((await openWindow()).readNote()).toEqual(['begun', 'begun'])
})
