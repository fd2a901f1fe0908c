import { expect, onTestFinished, test } from 'vitest'
import { commentLeaves, threadsOf } from '../../marks/comments/commentMarks.ts'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { setAiOpener } from '../../writing/askAi.ts'
import { addComment, anchorThread, deleteComment } from '../../writing/commenting/threadOperations.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { showAi } from '../chat/openAi.ts'
import { acceptAiComments, addAiComment, rejectAiComments, waitingComments } from './aiComments.ts'

const note = 'I **really** like my cat.\n\nIt sleeps.'

function openCommented() {
  const editor = openNote(note)
  anchorThread(editor, { id: 'own', anchorText: 'like my cat', anchor: null })
  const say = (block: number, content: string) =>
    addAiComment(editor, { blockId: String(editor.children[block]?.id), content, comment: 'Why?' })
  /** The words with comments, and how many there are on them. */
  const commented = () =>
    commentLeaves(editor, () => true).map(([text]) => [text.text, threadsOf(text).length])
  const threads = () => editor.getOption(DiscussionPlugin, 'discussions')
  return { editor, say, commented, threads }
}

test('the AI comments on words, and what is rejected leaves the comments of people', () => {
  const { editor, say, commented, threads } = openCommented()
  say(0, '**really** like')
  expect(commented()).toEqual([
    ['really', 1],
    [' ', 1],
    ['like', 2],
    [' my cat', 1],
  ])
  expect(threads()).toMatchObject([{ documentContent: 'really like', comments: [{ contentRich: [{}] }] }])
  expect(waitingComments(editor)).toBe('really like\nWhy?')
  rejectAiComments(editor)
  expect(commented()).toEqual([['like my cat', 1]])
  expect(threads()).toEqual([])
  expect(storedNote(editor)).toBe(note)
})

test('accepted comments stay, can be answered without the service, and go when they are deleted', async () => {
  const { editor, say, commented, threads } = openCommented()
  const fail = () => Promise.reject(new Error('No such thread'))
  editor.setOption(DiscussionPlugin, 'persistence', { createMessage: fail, deleteMessage: fail })
  say(0, 'cat.\n\nIt sleep')
  acceptAiComments(editor)
  say(1, 'sleeps')
  rejectAiComments(editor)
  expect(commented()).toEqual([
    ['like my ', 1],
    ['cat', 2],
    ['.', 1],
    ['It sleep', 1],
  ])
  await addComment(editor, [{ type: 'p', children: [{ text: 'Because.' }] }], threads()[0]?.id)
  expect(threads()[0]?.comments).toHaveLength(2)
  for (const comment of threads()[0]?.comments ?? []) await deleteComment(editor, comment)
  expect(commented()).toEqual([['like my cat', 1]])
})

test('a comment is about the selected words, and not the same ones before them', () => {
  const { editor, say, commented } = openCommented()
  const word = { anchor: { path: [1, 0], offset: 3 }, focus: { path: [1, 0], offset: 4 } }
  editor.setOption(AiChatPlugin, 'chatSelection', word)
  say(1, 's')
  say(0, 'my')
  expect(commented()).toEqual([
    ['like ', 1],
    ['my', 2],
    [' cat', 1],
    ['s', 1],
  ])
  expect(commentLeaves(editor, ({ text }) => text === 's')[0]?.[1]).toEqual([1, 1])
})

test('in a stored note, what the AI says is stored when it is accepted or answered, each comment once', async () => {
  const { editor, say, threads } = openCommented()
  const stored: string[] = []
  let isOnline = true
  const message = { createdAt: new Date(), isEdited: false, userId: '' }
  editor.setOption(DiscussionPlugin, 'canPersist', true)
  editor.setOption(DiscussionPlugin, 'persistence', {
    createThread: async ({ id, content, contentRich, documentContent, anchor }) => {
      if (!isOnline) throw new Error('Offline')
      stored.push(`${content} on ${anchor?.quote}`)
      const comments = [{ ...message, id: 'first', contentRich, discussionId: id }]
      return { id, comments, createdAt: new Date(), documentContent, isResolved: false, userId: '' }
    },
    createMessage: async ({ discussionId, content, contentRich }) => {
      stored.push(content)
      return { ...message, id: content, contentRich, discussionId }
    },
  })
  const answer = (text: string) =>
    addComment(editor, [{ type: 'p', children: [{ text }] }], threads().at(-1)?.id)
  say(1, 'sleeps')
  for (const text of ['Because.', 'And so on.']) await answer(text)
  expect(stored).toEqual(['Why? on sleeps', 'Because.', 'And so on.'])
  rejectAiComments(editor)
  expect(threads(), 'what was answered is kept').toHaveLength(1)

  stored.length = 0
  say(0, 'cat')
  say(0, 'like')
  const accepted = acceptAiComments(editor)
  await answer('At once.')
  await accepted
  expect(stored).toEqual(['Why? on cat', 'Why? on like', 'At once.'])

  stored.length = 0
  say(0, 'my')
  isOnline = false
  await expect(acceptAiComments(editor)).rejects.toThrow('Offline')
  isOnline = true
  onTestFinished(setAiOpener(editor, () => showAi(editor)))
  editor.tf.select(editor.api.end([]))
  editor.tf.insertBreak()
  editor.tf.insertText(' ')
  await acceptAiComments(editor)
  expect(stored, 'what failed can be accepted again, also after a line that begins with a space').toEqual([
    'Why? on my',
  ])
})
