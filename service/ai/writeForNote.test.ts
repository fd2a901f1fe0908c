import { expect, test, vi } from 'vitest'
import { startCallers } from '../testCallers.ts'
import { chunk, startModelServer } from './testModelServer.ts'

const { as, database } = startCallers()

test('a long note is gone on with from its end, and polished as a whole', async () => {
  const server = await startModelServer((_, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'More' }))
  })
  const ben = as('ben')
  const key = { provider: 'custom' as const, key: 'secret', baseURL: server.baseURL }
  const { connections } = await ben.aiKey.upsert(key)
  const connectionId = connections[0]?.id ?? ''
  await ben.aiKey.upsertModel({ connectionId, modelKey: 'm', name: 'M', capabilities: { chat: true } })
  const content = `We left.${' We walked on.'.repeat(3000)} We arrived.`
  for (const type of ['expand', 'polish'] as const) {
    for await (const _part of await ben.ai.writing({ question: '', type, content }));
  }
  const [expanded, polished] = server.requests.map(({ messages }) => JSON.stringify(messages))
  expect(expanded).toContain('We arrived.')
  expect(polished).toContain(content)
})

test('users read whose failure it is, and those of the service are logged', async () => {
  let isBroken = true
  const server = await startModelServer((_, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    if (!isBroken) return response.end(chunk({ content: 'A ferry' }))
    response.write(chunk({ content: 'A fer' }), () => response.destroy())
  })
  const ann = as('ann')
  const key = { provider: 'custom' as const, key: 'secret', baseURL: server.baseURL }
  const { connections } = await ann.aiKey.upsert(key)
  const connectionId = connections[0]?.id ?? ''
  await ann.aiKey.upsertModel({ connectionId, modelKey: 'm', name: 'M', capabilities: { chat: true } })
  const lastPart = async () => {
    let last: unknown
    for await (const part of await ann.ai.writing({ question: '', type: 'expand', content: 'Ferries' }))
      last = part
    return last
  }
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})

  const broken = 'The connection to the model broke. Please try again.'
  await expect(ann.ai.autoEmoji({ content: 'ferry' })).rejects.toThrow(broken)
  expect(await lastPart()).toEqual({ type: 'error', error: { name: broken } })
  expect(logged).not.toHaveBeenCalled()

  isBroken = false
  await database.schema.dropTable('aiUsage').execute()
  await expect(ann.ai.autoEmoji({ content: 'ferry' })).rejects.toMatchObject({
    code: 'INTERNAL_SERVER_ERROR',
  })
  const name = 'The service failed. Please try again.'
  expect(await lastPart()).toEqual({ type: 'error', error: { name } })
  expect(logged).toHaveBeenCalled()
  logged.mockRestore()
})
