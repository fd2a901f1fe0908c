import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { database, signUp } = startCallers()

test('answers to a deleted comment stay, and are counted', async () => {
  const ann = await signUp('ann')
  const { id: noteId, version, updatedAt } = await ann.note.create({ content: 'Beans' })
  const { id: threadId, messages } = await ann.comment.createThread({
    noteId,
    scope: 'NOTE',
    content: 'First',
  })
  const first = messages[0]?.id ?? ''
  const answer = (content: string, parentId: string) =>
    ann.comment.createMessage({ threadId, parentId, content })
  const { id: a } = await answer('A', first)
  await answer('A1', a)
  await answer('A2', a)
  await answer('B', first)

  /** Each message with the one that it answers. */
  const shape = async () => {
    const [thread] = await ann.comment.list({ noteId, scope: 'NOTE' })
    const nameOf = (id?: string) => thread?.messages.find((message) => message.id === id)?.content
    return thread?.messages.map(({ content, parentId }) => `${content}<${nameOf(parentId) ?? ''}`).join(' ')
  }
  expect(await shape()).toBe('First< A<First A1<A A2<A B<First')
  await ann.comment.deleteMessage({ id: a })
  expect(await shape()).toBe('First< A1<First A2<First B<First')
  await ann.comment.deleteMessage({ id: first })
  expect(await shape()).toBe('A1< A2<A1 B<A1')

  const note = await ann.note.get({ id: noteId })
  expect(note).toMatchObject({ commentCount: 3, version, updatedAt })
  for (const { id } of (await ann.comment.list({ noteId }))[0]?.messages ?? [])
    await ann.comment.deleteMessage({ id })
  expect(await ann.comment.list({ noteId })).toEqual([])
  await ann.comment.deleteThread({ id: threadId })
})

test('comments on a note are read together, and can only be so long', async () => {
  const eve = await signUp('eve')
  const { id: noteId } = await eve.note.create({ content: 'Beans' })
  const comment = { noteId, scope: 'NOTE', content: 'a', contentRich: 'x'.repeat(990_000) } as const
  for (let count = 0; count < 5; count++) await eve.comment.createThread(comment)
  const [thread] = await eve.comment.list({ noteId })
  const { contentRich, content } = comment
  const answer = { threadId: thread?.id ?? '', content, contentRich }
  await expect(eve.comment.createThread(comment)).rejects.toThrow('too long')
  await expect(eve.comment.createMessage(answer)).rejects.toThrow('too long')
  expect(await eve.comment.list({ noteId })).toHaveLength(5)

  // Older notes can have more, and must not keep it for that reason.
  const richJson = JSON.stringify('x'.repeat(4_000_000))
  await database
    .updateTable('commentMessage')
    .set({ richJson })
    .where('threadId', '=', answer.threadId)
    .execute()
  const shorter = { id: thread?.messages[0]?.id ?? '', content, contentRich }
  expect(await eve.comment.updateMessage(shorter)).toMatchObject({ contentRich })
})

test('a thread on words keeps its own id and place, until it is resolved', async () => {
  const bea = await signUp('bea')
  const { id: noteId } = await bea.note.create({ content: 'Sow the beans' })
  const anchor = { version: 1, quote: 'beans', start: 8 }
  const words = {
    noteId,
    scope: 'INLINE',
    anchorId: 'own',
    anchorText: 'beans',
    anchor,
    content: 'Which?',
  } as const
  expect(await bea.comment.createThread(words)).toMatchObject({ id: 'own', anchorText: 'beans', anchor })
  expect((await bea.comment.createThread(words)).id).not.toBe('own')
  await bea.comment.resolveThread({ id: 'own' })
  expect(await bea.comment.list({ noteId })).toHaveLength(1)
  expect((await bea.note.get({ id: noteId })).commentCount).toBe(0)
  await bea.comment.createMessage({ threadId: 'own', content: 'These' })
  expect(await bea.comment.list({ noteId }), 'an answer opens it again').toHaveLength(2)
})

test("nobody reads or changes comments on others' notes", async () => {
  const [cid, dan] = [await signUp('cid'), await signUp('dan')]
  const { id: noteId } = await cid.note.create({ content: 'Private' })
  const { id, messages } = await cid.comment.createThread({ noteId, scope: 'NOTE', content: 'Mine' })
  const messageId = messages[0]?.id ?? ''
  const attempts = [
    dan.comment.list({ noteId }),
    dan.comment.createThread({ noteId, scope: 'NOTE', content: 'x' }),
    dan.comment.createMessage({ threadId: id, content: 'x' }),
    dan.comment.updateMessage({ id: messageId, content: 'x' }),
    dan.comment.deleteMessage({ id: messageId }),
    dan.comment.resolveThread({ id }),
  ]
  for (const attempt of attempts) await expect(attempt).rejects.toThrow(/does not exist/)
  await dan.comment.deleteThread({ id })
  expect(await cid.comment.list({ noteId })).toMatchObject([{ messages: [{ content: 'Mine' }] }])
})
