/*
 * Checks that calls under the older names reach the service as its present procedures, and that
 * the answers come back in the older form. Most tests replace the procedures with fakes, make one
 * older call, and compare either the recorded pairs of path and input or the converted answer. The
 * fakes decide what the service "stores", so the expected versions, types and parents below follow
 * from them.
 */
import { expect, test, vi } from 'vitest'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { defaultUserConfig } from '../../contracts/settings/userConfig.ts'
import { queryClient } from '../../transport/queryClient.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { LegacyApi } from './LegacyApi.ts'

const times = { createdAt: new Date(0), updatedAt: new Date(0) }
/**
 * The service's spelling of the type is "QUENZ", and callers get it back as NoteType.QUENZO.
 * Version 3 is what the base versions below are compared with.
 */
const note = { id: 'n1', type: 'QUENZ', content: 'stored', version: 3, ...times }
const answerNote = () => note

const { notes, comments } = LegacyApi

// Comparing with toEqual treats an undefined field like a missing one, so these rows show which
// values are sent, not which keys exist.
test.each([
  {
    // In the trash neither the type nor the archived flag is sent, and the limit is 20 when no
    // size is given.
    call: () => notes.list.mutate({ type: NoteType.TODO, isArchived: false, isRecycle: true, isShare: null }),
    sent: ['note.list', { trashed: true, limit: 20 }],
  },
  {
    call: () => notes.list.mutate({ type: NoteType.QUENZO, isArchived: true, isShare: false, size: 30 }),
    sent: ['note.list', { type: 'QUENZ', isShare: false, archived: true, limit: 30 }],
  },
  {
    // Numeric ids become strings. The empty password and theme and the null expiry are not sent,
    // and a call without a cancel flag counts as sharing.
    call: () => notes.shareNote.mutate({ id: 7, password: '', theme: '', expireAt: null, showAuthor: false }),
    sent: ['note.shareNote', { id: '7', isCancel: false, showAuthor: false }],
  },
  {
    call: () => notes.restoreNoteVersion.mutate({ noteId: 7, version: '2' }),
    sent: ['note.restoreVersion', { id: '7', version: 2 }],
  },
])('the older call is sent as $sent', async ({ call, sent }) => {
  const calls = fakeProcedures({
    'note.list': () => ({ items: [note] }),
    'note.shareNote': answerNote,
    'note.restoreVersion': answerNote,
  })
  await call()
  expect(calls).toEqual([sent])
})

const [QUENZO, NOTE, TODO] = [NoteType.QUENZO, NoteType.NOTE, NoteType.TODO]

/** The id of what the client creates. */
const made = expect.any(String)

// Each row lists the complete sequence of calls, in order. Without an id the note is created. With
// an id, a new type is converted before the content is updated, and the stored note is read first
// if both type and content are given. A base version that is missing or not an integer, such as
// 3.5, is sent as 0.
test.each([
  { change: { type: TODO, title: '' }, sent: [['note.create', { id: made, content: '', type: 'QUENZ' }]] },
  {
    change: { type: NOTE, content: 'a', title: 'A' },
    sent: [['note.create', { id: made, content: 'a', type: 'NOTE', title: 'A' }]],
  },
  { change: { id: 7, type: NOTE }, sent: [['note.convert', { id: '7', toType: 'NOTE' }]] },
  {
    change: { id: 'n1', type: QUENZO, content: 'new', baseVersion: 3 },
    sent: [
      ['note.get', { id: 'n1' }],
      ['note.update', { id: 'n1', baseVersion: 3, content: 'new' }],
    ],
  },
  {
    change: { id: 'n1', type: NOTE, content: 'new' },
    sent: [
      ['note.get', { id: 'n1' }],
      ['note.convert', { id: 'n1', toType: 'NOTE' }],
      ['note.update', { id: 'n1', baseVersion: 0, content: 'new' }],
    ],
  },
  {
    // Converting creates a new version, which replaces the base version unless that was stale before.
    change: { id: 'n1', type: NOTE, content: 'new', baseVersion: 3 },
    sent: [
      ['note.get', { id: 'n1' }],
      ['note.convert', { id: 'n1', toType: 'NOTE' }],
      ['note.update', { id: 'n1', baseVersion: 4, content: 'new' }],
    ],
  },
  {
    change: { id: 'n1', type: NOTE, content: 'new', baseVersion: 2 },
    sent: [
      ['note.get', { id: 'n1' }],
      ['note.convert', { id: 'n1', toType: 'NOTE' }],
      ['note.update', { id: 'n1', baseVersion: 2, content: 'new' }],
    ],
  },
  {
    change: { id: 'n1', content: null, title: null, isRecycle: false, baseVersion: 3.5 },
    sent: [['note.update', { id: 'n1', baseVersion: 0, title: null, trashed: false }]],
  },
])('saving $change sends all of it', async ({ change, sent }) => {
  // Converting answers with version 4, one above the stored 3. A base version of 3 therefore
  // becomes 4, while the stale 2 is sent unchanged.
  const calls = fakeProcedures({
    'note.create': answerNote,
    'note.convert': () => ({ ...note, version: 4 }),
    'note.get': answerNote,
    'note.update': answerNote,
  })
  expect(await notes.upsert.mutate(change)).toMatchObject({ id: 'n1', type: QUENZO })
  expect(calls).toEqual(sent)
})

test('of several notes that are deleted, the lists keep the one that the service refuses to delete', async () => {
  const list = [['note', 'list'], { input: {} }]
  // The list has to be in the cache before the call, since the test looks at what deleting does to
  // it.
  queryClient.setQueryData(list, { items: ['1', '2', '3'].map((id) => ({ ...note, id })) })
  fakeProcedures({
    'note.trash'({ id }: { id: string }) {
      if (id === '2') throw new Error('No such note')
      return null
    },
  })
  await expect(notes.trashMany.mutate({ ids: [1, 2, 3] })).rejects.toThrow('No such note')
  // Notes 1 and 3 stay out of the list although the call as a whole is rejected. The list may
  // settle only after that rejection, hence the wait.
  await vi.waitFor(() => expect(queryClient.getQueryData(list)).toMatchObject({ items: [{ id: '2' }] }))
})

const row = (path: string, icon: string | null = null) => ({ id: `tag ${path}`, path, icon, sortOrder: 4 })

// Ids are numbers counted from 1 in the order of the result, and parent 0 marks a root. The rows
// may name a child before its parent, yet the parent comes first. For "x/y/z" alone, "x" and "x/y"
// are added with a null tagId, as no stored tag stands behind them.
test.each([
  {
    rows: [row('a/b'), row('a', 'mdi:star')],
    tags: [
      { id: 1, tagId: 'tag a', name: 'a', parent: 0, icon: 'mdi:star', sortOrder: 4 },
      { id: 2, tagId: 'tag a/b', name: 'b', parent: 1, icon: '', sortOrder: 4 },
    ],
  },
  {
    rows: [row('x/y/z')],
    tags: [
      { id: 1, tagId: null, name: 'x', parent: 0, metadata: { icon: null, path: 'x' } },
      { id: 2, tagId: null, name: 'y', parent: 1, icon: '', sortOrder: 0 },
      { id: 3, tagId: 'tag x/y/z', name: 'z', parent: 2, metadata: { icon: null, path: 'x/y/z' } },
    ],
  },
])('the flat list of tags contains every parent once', async ({ rows, tags }) => {
  fakeProcedures({ 'tag.tree': () => rows })
  expect(await LegacyApi.tags.list.query()).toMatchObject(tags)
})

const author = { id: 'u1', name: 'Ann', image: null }
const message = (id: string, parentId?: string) => ({
  id,
  parentId,
  content: id,
  author,
  createdAt: new Date(0),
})
/**
 * The thread without messages and the message whose parent is gone must both be absent from the
 * result: the expected array has one item, and its length has to match.
 */
const threads = [
  { id: 't0', messages: [] },
  { id: 't1', messages: [message('m1'), message('m2', 'm1'), message('m3', 'm2'), message('m4', 'gone')] },
]

test('replies are nested under their comment', async () => {
  fakeProcedures({ 'comment.list': () => threads })
  expect(await comments.list.query({ noteId: 7 })).toMatchObject({
    items: [
      {
        id: 'm1',
        threadId: 't1',
        account: { id: 'u1', nickname: 'Ann' },
        replies: [{ id: 'm2', replies: [{ id: 'm3', replies: [] }] }],
      },
    ],
  })
})

test('a reply finds its thread by its parent', async () => {
  const calls = fakeProcedures({ 'comment.list': () => threads, 'comment.createMessage': () => ({}) })
  // The parent "m3" is itself a reply two levels down, so the search has to cover all messages of
  // a thread, not just its first.
  await comments.create.mutate({ noteId: 7, parentId: 'm3', content: 'Yes' })
  expect(calls.at(-1)).toEqual([
    'comment.createMessage',
    { id: made, threadId: 't1', parentId: 'm3', content: 'Yes' },
  ])
  await expect(comments.create.mutate({ noteId: 7, parentId: 'm9', content: 'Yes' })).rejects.toThrow(
    'Comment thread not found',
  )
  // Two calls come from the first reply, the list and the creation. The failed one adds only its
  // list, so nothing was created.
  expect(calls).toHaveLength(3)
})

// A stored null counts as a choice and is not replaced by the default. Keys without a default,
// such as "own", are kept.
test('stored settings override the defaults, also with null', async () => {
  fakeProcedures({ 'config.get': () => ({ timeFormat: null, own: 1 }) })
  expect(await LegacyApi.config.list.query()).toEqual({ ...defaultUserConfig(), timeFormat: null, own: 1 })
})

test('the order of attachments cannot be saved without the note', async () => {
  const calls = fakeProcedures({})
  await expect(notes.updateAttachmentsOrder.mutate({ attachments: [] })).rejects.toThrow()
  // The call has to fail before anything is sent.
  expect(calls).toEqual([])
})
