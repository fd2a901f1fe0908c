import { expect, test } from 'vitest'
import { type CommentAttempt, sendComment } from './sendComment.ts'

/** Comments that the service has, by id. Each answer is lost until `answers` is set. */
function fakeComments(canCorrect: boolean) {
  const stored = new Map<string, string>()
  let attempt: CommentAttempt | undefined
  const service = {
    answers: false,
    texts: () => [...stored.values()],
    send(content: string, target?: string) {
      const create = async (id: string) => {
        if (!stored.has(id)) stored.set(id, content)
        if (!service.answers) throw new Error('service-not-reached')
      }
      const sent = { content, target, attempt, storeAttempt: (latest: CommentAttempt) => (attempt = latest) }
      return sendComment(sent, {
        find: async (id) => stored.get(id),
        create,
        async replace(id, createNew) {
          if (canCorrect) stored.set(id, content)
          else {
            await createNew()
            stored.delete(id)
          }
        },
      })
    },
  }
  return service
}

test.each([
  ['is there once', 'Salted?', undefined, ['Salted?']],
  ['is there once with its corrections', 'Salted, please?', undefined, ['Salted, please?']],
  ['stays beside another one', 'How much?', undefined, ['Salted?', 'How much?']],
  ['stays beside one on other words', 'Salted??', 'jam', ['Salted?', 'Salted??']],
])('a comment whose answer was lost %s', async (_, content, target, texts) => {
  for (const canCorrect of [true, false]) {
    const service = fakeComments(canCorrect)
    await expect(service.send('Salted?')).rejects.toThrow()
    service.answers = true
    await service.send(content, target)
    expect(service.texts()).toEqual(texts)
  }
})
