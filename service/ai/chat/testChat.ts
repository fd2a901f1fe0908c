import { expect } from 'vitest'
import type { ChatRequest, ChatStreamEvent, MessagePart } from '../../../src/contracts/ai/chat.ts'
import type { AiOverview } from '../../../src/contracts/ai/models.ts'
import type { startService, Visitor } from '../../testService.ts'

/** Calls a procedure. Returns the message of a refusal. */
export async function call(visitor: Visitor, procedure: string, json?: object) {
  const answer = await (json
    ? await visitor.post(`/trpc/${procedure}`, { json })
    : await visitor.fetch(`/trpc/${procedure}`)
  ).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

export const get = (visitor: Visitor, procedure: string, json: object) =>
  call(visitor, `${procedure}?input=${encodeURIComponent(JSON.stringify({ json }))}`)

let count = 0
export const question = (text: string, ...parts: MessagePart[]) => ({
  id: `u-${++count}`,
  role: 'user' as const,
  parts: [{ type: 'text' as const, text }, ...parts],
})

export async function ask(visitor: Visitor, request: ChatRequest) {
  const response = await visitor.post('/api/chat', request)
  const body = await response.text()
  const lines = body.split('\n').filter((line) => line.startsWith('data: {'))
  const events: ChatStreamEvent[] = lines.map((line) => JSON.parse(line.slice('data: '.length)))
  const text = events.map((event) => (event.type === 'text-delta' ? event.delta : '')).join('')
  return { response, body, events, text, conversationId: response.headers.get('x-conversation-id') ?? '' }
}

/** Connects a model of a server to the account of a new user. */
export async function connect(
  service: Pick<Awaited<ReturnType<typeof startService>>, 'visitor'>,
  email: string,
  baseURL: string,
  capabilities: object = { chat: true, tools: true, reasoning: true },
) {
  const user = await service.visitor().signUp(email)
  const { connections }: AiOverview = await call(user, 'aiKey.upsert', {
    provider: 'custom',
    key: 'secret',
    baseURL,
  })
  const connectionId = connections[0]?.id
  const model = { connectionId, modelKey: 'm', name: 'M', capabilities }
  const overview: AiOverview = await call(user, 'aiKey.upsertModel', model)
  expect(JSON.stringify(overview)).not.toContain('secret')
  const modelId = overview.connections[0]?.models[0]?.id
  return { user, modelId, connectionId }
}
