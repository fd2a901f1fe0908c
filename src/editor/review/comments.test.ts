import { TRPCClientError } from '@trpc/client'
import { NodeApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { expect, test, vi } from 'vitest'
import { commentInputs } from '../../contracts/notes/commentInputs.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { createAnchor, findAnchor } from '../marks/comments/commentAnchor.ts'
import { removeCommentMarks, threadKey, threadsOf } from '../marks/comments/commentMarks.ts'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { openNote, storedNote } from '../testNote.ts'
import {
  addComment,
  anchorThread,
  deleteComment,
  editComment,
  resolveThread,
  setDraft,
} from '../writing/commenting/threadOperations.ts'
import { getBlockDiscussionIndex } from './blockDiscussionIndex.ts'
import { setupInlineComments } from './setupInlineComments.ts'

const wordsOf = (editor: PlateEditor, id: string) =>
  [...NodeApi.texts(editor)].flatMap(([text]) => (threadsOf(text).includes(id) ? [text.text] : [])).join('')

const text = 'a the b the c the d'

test.each([
  ['the stored place', { anchorText: 'the', anchor: { start: 8 } }, 8],
  ['the first one without a place', { anchorText: 'the', anchor: { version: 1 } }, 2],
  [
    'the one in the same context',
    { anchorText: 'the', anchor: { start: 8, prefix: ' c ', suffix: ' d' } },
    14,
  ],
  ['the stored place if the context is gone', { anchorText: 'the', anchor: { start: 8, prefix: 'x' } }, 8],
  ['nothing for words that are gone', { anchorText: 'she', anchor: null }, undefined],
  ['nothing for blanks', { anchorText: '  ', anchor: null }, undefined],
])('a thread finds %s', (_, thread, start) => {
  expect(findAnchor(text, thread)?.start).toBe(start)
})

test('a thread finds words that have changed a little, nearest to where they were', () => {
  const written = `the small harbors${'.'.repeat(600)} and the small harbor here`
  const found = findAnchor(written, { anchorText: 'the small harbour', anchor: { start: 620 } })
  expect(found && written.slice(found.start, found.end + 5)).toBe('the small harbor here')
})

test('a thread whose words are gone stands at the first block that people see', () => {
  const editor = openNote('---\ntitle: a\n---\n\none\n\ntwo words\n\nthree')
  const thread = { comments: [], createdAt: new Date(), isResolved: false, userId: '' }
  const discussions = ['two words', 'gone', 'three'].map((quote) => ({
    ...thread,
    id: quote,
    documentContent: quote,
  }))
  editor.setOption(DiscussionPlugin, 'discussions', [
    ...discussions,
    { ...thread, id: 'on a suggestion', documentContent: '' },
  ])
  for (const { id } of discussions) anchorThread(editor, { id, anchorText: id, anchor: null })
  const places = () => getBlockDiscussionIndex(editor).map((item) => [item.block, item.discussions])
  expect(places()).toEqual([
    [1, ['gone']],
    [2, ['two words']],
    [3, ['three']],
  ])
  editor.tf.removeNodes({ at: [2] })
  expect(places()).toEqual([
    [1, ['two words', 'gone']],
    [2, ['three']],
  ])
})

test('a quote with a blank at its start is not found inside a longer word', () => {
  const anchor = createAnchor('other the', 5, 9)
  expect(
    findAnchor('Another other the', { anchorText: ' the', anchor: { ...anchor, prefix: '', suffix: '' } }),
  ).toEqual({
    start: 13,
    end: 17,
  })
})

test('marks of comments cover bold words, are not stored, and leave the undo history alone', () => {
  const editor = openNote('one **two** three‸')
  editor.tf.insertText(' four')
  const { length } = editor.history.undos
  anchorThread(editor, { id: 'a', anchorText: 'two th', anchor: null })
  expect(wordsOf(editor, 'a')).toBe('two th')
  expect(storedNote(editor)).toBe('one **two** three four')
  expect(editor.history.undos).toHaveLength(length)
  editor.undo()
  expect(storedNote(editor)).toBe('one **two** three')
  expect(wordsOf(editor, 'a')).toBe('two th')
})

test('a comment on a whole paragraph comes back to it, and not to the one before', () => {
  const editor = openNote('one\n\ntwo\n\nthree')
  anchorThread(editor, { id: 'a', anchorText: 'two', anchor: null })
  const marked = [...NodeApi.texts(editor)].flatMap(([leaf, path]) =>
    threadsOf(leaf).includes('a') ? [[leaf.text, path]] : [],
  )
  expect(marked).toEqual([['two', [1, 0]]])
})

test('of two threads on a word, the other one stays', () => {
  const editor = openNote('one two')
  for (const id of ['a', 'b']) anchorThread(editor, { id, anchorText: 'two', anchor: null })
  removeCommentMarks(editor, [threadKey('a')])
  expect([wordsOf(editor, 'a'), wordsOf(editor, 'b')]).toEqual(['', 'two'])
  removeCommentMarks(editor, [threadKey('b')])
  expect(editor.children[0]?.children).toEqual([{ text: 'one two' }])
})

test.each(['resolved', 'deleted'])(
  'a comment keeps its words until the service has %s it',
  async (change) => {
    const editor = openNote('one\n\ntwo words')
    const comment = { id: 'b', contentRich: [], discussionId: 'a', isEdited: false, userId: '' }
    const thread = { id: 'a', isResolved: false, userId: '', createdAt: new Date() }
    const comments = [{ ...comment, createdAt: new Date() }]
    const words: string[] = []
    const call = async () => words.push(wordsOf(editor, 'a'))
    editor.setOptions(DiscussionPlugin, {
      discussions: [{ ...thread, comments, isWaiting: true }],
      persistence: { resolveThread: call, deleteMessage: call },
    })
    anchorThread(editor, { id: 'a', anchorText: 'two', anchor: null })
    if (change === 'resolved') await resolveThread(editor, { ...thread, comments, isWaiting: true })
    else for (const each of comments) await deleteComment(editor, each)
    expect([...words, wordsOf(editor, 'a')]).toEqual(['two', ''])
    const waiting = editor.getOption(DiscussionPlugin, 'discussions').filter(({ isWaiting }) => isWaiting)
    expect(waiting, 'no decision of the AI is asked for').toEqual([])
  },
)

test('what another device has made of a comment is shown before it is replaced', async () => {
  const editor = openNote('two words')
  const thread = { id: 'a', createdAt: new Date(), resolvedAt: null, anchorText: 'two' }
  const message = { id: 'b', createdAt: new Date(), editedAt: null, author: null, contentRich: null }
  let content = 'Call Ann'
  fakeProcedures({
    'comment.list': () => [{ ...thread, messages: [{ ...message, content }] }],
    'comment.updateMessage': (input: { content: string }) => {
      content = input.content
      return { ...message, content }
    },
  })
  const stop = setupInlineComments(editor, 'note')
  const shown = () => editor.getOption(DiscussionPlugin, 'discussions')[0]?.comments[0]
  await vi.waitFor(() => expect(shown()).toBeDefined())
  content = 'Call Ann on Monday'
  const edit = async (comment = shown()) =>
    comment && editComment(editor, comment, [{ type: 'p', children: [{ text: 'Call Anna' }] }])
  await expect(edit()).rejects.toThrow()
  expect([content, shown()?.contentRich]).toMatchObject([
    'Call Ann on Monday',
    [{ children: [{ text: 'Call Ann on Monday' }] }],
  ])
  await edit()
  expect(content).toBe('Call Anna')
  stop()
})

test('a comment on several pages is sent, and found again at their beginning', async () => {
  const written = Array.from({ length: 3000 }, (_, index) => `word${index}`).join(' ')
  const editor = openNote(`${written} end`)
  const sent: { anchorText?: string; anchor?: Record<string, unknown> }[] = []
  fakeProcedures({
    'comment.list': () => [],
    'comment.createThread': (input: unknown) => {
      const { anchorText = null, ...thread } = commentInputs.createThread.parse(input)
      sent.push({ ...thread, anchorText: anchorText ?? '' })
      return { id: 'a', messages: [], createdAt: new Date(), resolvedAt: null, anchorText }
    },
  })
  const stop = setupInlineComments(editor, 'note')
  editor.tf.select([0])
  setDraft(editor)
  await addComment(editor, [{ type: 'p', children: [{ text: 'Shorter' }] }])
  expect(wordsOf(editor, 'a')).toBe(`${written} end`)
  stop()
  const [{ anchorText = '', anchor = null } = {}] = sent
  const again = openNote(`New: ${written} end`)
  anchorThread(again, { id: 'a', anchorText, anchor })
  expect(wordsOf(again, 'a')).toBe(written.slice(0, 10_000))
})

test('people are told when the service does not answer with the comments', async () => {
  fakeProcedures({})
  const error = vi.spyOn(RootStore.Get(ToastPlugin), 'error')
  const stop = setupInlineComments(openNote('two words'), 'note')
  await vi.waitFor(() => expect(error).toHaveBeenCalledOnce())
  stop()
})

test('an answer to a thread that was deleted on another device begins it anew on its words', async () => {
  const editor = openNote('two words')
  const thread = { id: 'a', isResolved: false, userId: '', createdAt: new Date(), comments: [] }
  const created: object[] = []
  editor.setOptions(DiscussionPlugin, {
    discussions: [thread],
    persistence: {
      createMessage: () =>
        Promise.reject(new TRPCClientError('gone', { result: { error: { data: { code: 'NOT_FOUND' } } } })),
      createThread: async (begun: object) => {
        created.push(begun)
        return thread
      },
    },
  })
  anchorThread(editor, { id: 'a', anchorText: 'two', anchor: null })
  await addComment(editor, [{ type: 'p', children: [{ text: 'Yes' }] }], 'a')
  expect(created).toMatchObject([{ id: 'a', content: 'Yes', documentContent: 'two' }])
})

test('with its last comment a thread leaves the note, and the service decides about answers from other devices', async () => {
  const editor = openNote('two words')
  const comment = {
    id: 'b',
    contentRich: [],
    discussionId: 'a',
    isEdited: false,
    userId: '',
    createdAt: new Date(),
  }
  const calls: PropertyKey[] = []
  editor.setOptions(DiscussionPlugin, {
    discussions: [{ id: 'a', isResolved: false, userId: '', createdAt: new Date(), comments: [comment] }],
    persistence: new Proxy({}, { get: (_, name) => async () => calls.push(name) }),
  })
  anchorThread(editor, { id: 'a', anchorText: 'two', anchor: null })
  await deleteComment(editor, comment)
  expect([editor.getOption(DiscussionPlugin, 'discussions'), wordsOf(editor, 'a')]).toEqual([[], ''])
  expect(calls).toEqual(['deleteMessage'])
})

test.each([
  ['one‸ two\n\nthree', 'one two'],
  ['one ‸two‸', 'two'],
  ['one\n\n<img src="/a" />‸', ''],
])('a comment in %s is on "%s"', (note, words) => {
  const editor = openNote(note)
  setDraft(editor)
  const marked = [...NodeApi.texts(editor)].flatMap(([leaf]) => ('comment_draft' in leaf ? [leaf.text] : []))
  expect(marked.join('')).toBe(words)
})
