import { createTRPCClient, httpBatchStreamLink } from '@trpc/client'
import superjson from 'superjson'
import { expect, test } from 'vitest'
import type { AppRouter } from '../router.ts'
import { startService, type Visitor } from '../testService.ts'

const service = await startService({ hasDemoModel: true })
const ada = await service.visitor().signUp('ada@example.com')

async function call(visitor: Visitor, procedure: string, json: object) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

test('tags fit into a note: own ones first, none that it has, each as one word', async () => {
  await call(ada, 'note.create', { content: '#garden/plan', type: 'QUENZ' })
  const tags = await call(ada, 'ai.autoTag', { content: 'Tomatoes and beans #beans' })
  expect(tags).toEqual(['#garden', '#Tomatoes', '#demo-idea'])
})

test('a tag gets emoji', async () => {
  const emoji = ['🌱', '📌', '✨', '🎯', '🧭']
  expect(await call(ada, 'ai.autoEmoji', { content: 'garden' })).toEqual(emoji)
  expect(await call(ada, 'tag.suggestEmoji', { name: 'garden' })).toEqual(emoji)
})

test('what is written for a note arrives in pieces, until the reader stops', async () => {
  const client = createTRPCClient<AppRouter>({
    links: [
      httpBatchStreamLink({
        url: `${service.origin}/trpc`,
        transformer: superjson,
        fetch: (address, init) => ada.fetch(String(address), init),
      }),
    ],
  })
  const write = async (question: string, signal?: AbortSignal) => {
    const request = { question, type: 'custom', content: 'A note' } as const
    return client.ai.writing.mutate(request, { signal })
  }
  const times: number[] = []
  let text = ''
  for await (const part of await write('/long 1')) {
    times.push(Date.now())
    if (part.type === 'text-delta') text += part.textDelta
  }
  expect(text).toContain('## Section 1')
  expect(Number(times.at(-1)) - Number(times[0])).toBeGreaterThan(1000)

  const controller = new AbortController()
  const parts = await write('/long 1', controller.signal)
  const read = async () => {
    for await (const _ of parts) controller.abort()
  }
  await expect(read()).rejects.toThrow()
  const failed = []
  for await (const part of await write('/fail 500')) failed.push(part)
  expect(failed).toEqual([{ type: 'error', error: { name: expect.stringContaining('500') } }])
})
