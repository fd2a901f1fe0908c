import { beforeEach, expect, test } from 'vitest'
import { createNoteEditor } from '../../editor/createNoteEditor.ts'
import { draftMarkdown } from '../../editor/writing/saving/editorMarkdown.ts'
import { isOpenElsewhere } from '../../platform/windowLock.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { StorageListState } from '../../stores/state/StorageListState.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { draftsSetAside, takeUpDraft } from './draftsSetAside.ts'
import { EditDraft } from './EditDraft.ts'

/** Another one for each test: an edit still looks at its draft when the browser is idle. */
let note = { id: '', content: '' }
/** Its text, as the editor serializes it. */
const serialized = '- one\n- two'
const notes = RootStore.Get(QuenzoStore)
const storedDraft = () => notes.getEditDraft(note.id)?.content

beforeEach(() => {
  note = { id: crypto.randomUUID(), content: '* one\n* two' }
  notes.editContentStorage.clear()
})

test('an unchanged text leaves no draft, a changed one does', async () => {
  const draft = new EditDraft(note)
  draft.save(`${serialized}!`)
  draft.save(serialized)
  await expect.poll(storedDraft).toBeUndefined()
  draft.save(`${serialized}!`)
  expect(new EditDraft(note).initialContent).toBe(`${serialized}!`)

  draft.clear(`${serialized}!`)
  draft.save(`${serialized}!`)
  expect(storedDraft()).toBeUndefined()
})

test('an earlier draft is removed once it is changed back to the note, or if it is empty', async () => {
  notes.saveEditDraft(note.id, '* three')
  const draft = new EditDraft(note)
  draft.save(serialized)
  await expect.poll(storedDraft).toBeUndefined()

  notes.saveEditDraft(note.id, ' \u200B')
  const empty = new EditDraft(note)
  expect(empty.initialContent).toBe(note.content)
  empty.settle()
  expect(storedDraft()).toBeUndefined()
})

test('words that are written before the latest version of the note arrives stay', () => {
  noteDrafts.saveEditDraft(note.id, '')
  const draft = new EditDraft(note)
  draft.save('call Ben')
  draft.settle()
  expect(storedDraft()).toBe('call Ben')
})

test('ids that the editor gives to blocks leave no draft', async () => {
  const draft = new EditDraft({ ...note, content: '<callout>\n\nRain\n\n</callout>' })
  draft.save('<callout id="V1StGXR8_Z">\n\nRain\n\n</callout>')
  await expect.poll(storedDraft).toBeUndefined()
})

test('a long note that is left as it was has no draft, also if its middle was not parsed by then', async () => {
  const content = Array.from({ length: 500 }, (_, index) => `Line ${index} is __old__`).join('\n\n')
  const draft = new EditDraft({ ...note, content })
  draft.save(`${content}!`)
  const unchanged = draftMarkdown(createNoteEditor(content), '')
  expect(unchanged).toContain('__old__')
  draft.save(unchanged)
  draft.leave()
  await expect.poll(storedDraft).toBeUndefined()
})

test('a draft of an older text waits beside the newer one, with its files', () => {
  const file = { name: 'a.png', path: '/a.png', type: 'image/png', size: 1, attachmentId: 'a' }
  const draft = new EditDraft(note)
  draft.save('one, two, three')
  draft.saveFile(file)
  const changed = { ...note, content: 'four' }
  const newer = new EditDraft(changed)
  newer.settle()
  newer.save('four, five')
  expect([newer.initialContent, newer.files]).toEqual(['four', []])

  const [offer] = draftsSetAside(note.id)
  newer.setAside()
  if (offer) takeUpDraft(offer, changed.content)
  // The editor reports its last change when it unmounts.
  newer.save('four, five, six')
  const continued = new EditDraft(changed)
  expect([continued.initialContent, continued.files]).toMatchObject(['one, two, three', [file]])
  expect(draftsSetAside(note.id)).toMatchObject([{ content: 'four, five, six', base: 'four' }])
  continued.clear('one, two, three')
})

test('a file that was added to the newer text is still there when the older draft is opened', () => {
  const file = { name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }
  noteDrafts.saveEditDraft(note.id, 'one, two, three', { base: note.content })
  const changed = { ...note, content: 'four' }
  const newer = new EditDraft(changed)
  newer.settle()
  newer.saveFile(file)
  const [offer] = draftsSetAside(note.id)
  newer.setAside()
  if (offer) takeUpDraft(offer, changed.content)
  expect(new EditDraft(changed).files).toMatchObject([file])
})

test('a draft that is reported after a clash is one of the text with which its edit began', () => {
  const draft = new EditDraft(note)
  const { content } = note
  note.content = '* one\n* two\n* three'
  draft.save('* one\n* four')
  expect(noteDrafts.getEditDraft(note.id)?.base).toBe(content)
})

test('the late answer to a save leaves the draft that was begun since', () => {
  const sent = new EditDraft(note)
  sent.save('one, two, three')
  const next = new EditDraft({ ...note, content: 'one, two, three' })
  next.settle()
  next.save('one, two, three, four')
  sent.clear('one, two, three')
  expect(storedDraft()).toBe('one, two, three, four')
})

test('a draft from another tab is continued, and removed after saving', () => {
  const elsewhere = new StorageListState({ ...owned('editModeNotes') })
  elsewhere.push({ id: note.id, content: 'one, two, three' })
  const draft = new EditDraft(note)
  expect(draft.initialContent).toBe('one, two, three')
  draft.save('one, two, three, four')
  draft.clear('one, two, three, four')
  elsewhere.load()
  expect(elsewhere.list).toEqual([])
})

test('a note that is edited in two windows has a draft of each', async () => {
  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  const other = navigator.locks.request('quenzo-window-other', () => isClosed)
  const openedBefore = new EditDraft(note)
  noteDrafts.saveEditDraft(note.id, 'one, two, three', { base: note.content, window: 'other' })
  window.dispatchEvent(new Event('focus'))
  await expect.poll(() => new EditDraft(note).initialContent).toBe(note.content)

  const draft = new EditDraft(note)
  for (const edit of [draft, openedBefore]) edit.save('one, four')
  expect(storedDraft()).toBe('one, two, three')
  expect(new EditDraft(note).initialContent).toBe('one, four')
  expect(draftsSetAside(note.id, draft.id)).toEqual([])
  close()
  await other
  window.dispatchEvent(new Event('focus'))
  await expect.poll(() => isOpenElsewhere('other')).toBe(false)
  expect(new EditDraft(note).initialContent, 'its own words').toBe('one, four')
  expect(draftsSetAside(note.id, draft.id), 'offered beside them').toMatchObject([
    { content: 'one, two, three' },
  ])
  draft.clear('one, four')
  expect(new EditDraft(note).initialContent).toBe('one, two, three')
})

test('another window that begins a draft while this one has none keeps it', async () => {
  const saved = new EditDraft(note)
  saved.clear('one, two')
  const draft = new EditDraft(note)
  draft.save(`${serialized}!`)
  draft.save(serialized)
  await expect.poll(storedDraft).toBeUndefined()
  const file = { name: 'a.png', path: '/a.png', type: 'image/png', size: 1, attachmentId: note.id }
  draft.saveFile(file)

  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  const other = navigator.locks.request('quenzo-window-other', () => isClosed)
  window.dispatchEvent(new Event('focus'))
  await expect.poll(() => isOpenElsewhere('other')).toBe(true)
  const elsewhere = new StorageListState<{ id: string; content: string; window: string }>(
    owned('editModeNotes'),
  )
  elsewhere.push({ id: note.id, content: 'one, two, three', window: 'other' })
  for (const text of ['one, four', 'one, five']) draft.save(text)
  // An editor reports its text once more when it unmounts.
  saved.save('one, two')
  noteDrafts.flushContentDrafts()
  elsewhere.load()
  expect(elsewhere.list).toMatchObject([{ content: 'one, two, three' }, { content: 'one, five' }])
  const reopened = new EditDraft(note)
  expect([reopened.initialContent, reopened.files]).toMatchObject(['one, five', [file]])
  close()
  await other
})

test.each([
  { added: 'alone', words: [] },
  { added: 'beside a word that was deleted again', words: [`${serialized}!`, serialized] },
])('a file added $added is still there once another window has sent its text', async ({ words }) => {
  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  const other = navigator.locks.request('quenzo-window-other', () => isClosed)
  noteDrafts.saveEditDraft(note.id, 'one, two, three', { base: note.content, window: 'other' })
  window.dispatchEvent(new Event('focus'))
  await expect.poll(() => isOpenElsewhere('other')).toBe(true)
  const draft = new EditDraft(note)
  draft.saveFile({ name: 'a.png', path: '/a.png', type: 'image/png', size: 1 })
  for (const text of words) draft.save(text)
  await expect.poll(() => noteDrafts.getEditDraft(draft.id)).toBeUndefined()

  noteDrafts.removeEditDraft(note.id)
  const { files } = new EditDraft(note)
  close()
  await other
  expect(files).toMatchObject([{ path: '/a.png' }])
})

test('words that a window has left since the note was opened here are offered beside those written next', () => {
  const file = { name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }
  const opened = new EditDraft(note)
  const saved = new EditDraft(note)
  saved.clear('one, two')
  const elsewhere = new StorageListState<object>(owned('editModeNotes'))
  elsewhere.push({ id: note.id, content: 'one, two, three', base: note.content, window: 'closed' })
  const filesElsewhere = new StorageListState<object>(owned('editModeAttachments'))
  filesElsewhere.push({ ...file, id: note.id, attachmentId: 'theirs', window: 'closed' })
  // An editor reports its text once more when it unmounts.
  saved.save('one, two')
  opened.saveFile({ ...file, attachmentId: 'own' })
  opened.save('one, four')
  const reopened = new EditDraft(note)
  expect([reopened.initialContent, reopened.files]).toMatchObject(['one, four', [{ attachmentId: 'own' }]])
  const [left] = draftsSetAside(note.id)
  expect(left).toMatchObject({ content: 'one, two, three' })
  expect(noteDrafts.editAttachmentsStorage.list).toContainEqual(
    expect.objectContaining({ id: left?.id, attachmentId: 'theirs' }),
  )
})

test('a file that was added while the note was being saved is still there', () => {
  const file = { name: 'a.png', type: 'image/png', size: 1 }
  const draft = new EditDraft(note)
  for (const id of ['sent', 'added']) draft.saveFile({ ...file, path: `/${id}.png`, attachmentId: id })
  draft.clear('one, two', ['sent'])
  expect(new EditDraft(note).files).toMatchObject([{ attachmentId: 'added' }])
})

test('saving here leaves a file that another window has added', async () => {
  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  const other = navigator.locks.request('quenzo-window-other', () => isClosed)
  window.dispatchEvent(new Event('focus'))
  await expect.poll(() => isOpenElsewhere('other')).toBe(true)
  const file = { name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }
  noteDrafts.editAttachmentsStorage.push({ ...file, id: note.id, window: 'other' })
  const draft = new EditDraft(note)
  draft.save('one, two')
  draft.clear('one, two')
  close()
  await other
  window.dispatchEvent(new Event('focus'))
  await expect.poll(() => new EditDraft(note).files).toMatchObject([file])
})

test('a letter typed after saving and deleted again leaves no draft', () => {
  const draft = new EditDraft(note)
  draft.clear('* one')
  draft.save('* one, X')
  draft.save('* one')
  expect(storedDraft()).toBeUndefined()
})
