import { expect, test } from 'vitest'
import type { AiCommandEvent } from '../../../src/contracts/ai/editorCommand.ts'
import { startService, type Visitor } from '../../testService.ts'

const service = await startService({ hasDemoModel: true })
const ada = await service.visitor().signUp('ada@example.com')

const request = (text: string, ctx: object, editorContext: object = {}) => ({
  ctx,
  id: 'editor',
  trigger: 'submit-message',
  messages: [{ id: 'u1', role: 'user', parts: [{ type: 'text', text }] }],
  editorContext: { documentText: '', hasSelection: false, selectedText: '', ...editorContext },
})

async function command(visitor: Visitor, body: object) {
  const response = await visitor.post('/api/ai/command', body)
  const lines = (await response.text()).split('\n').filter((line) => line.startsWith('data: {'))
  const events: AiCommandEvent[] = lines.map((line) => JSON.parse(line.slice('data: '.length)))
  const text = events.map((event) => (event.type === 'text-delta' ? event.delta : '')).join('')
  return { status: response.status, events, text }
}

test('a command is answered in pieces, for its own user', async () => {
  const { text, events } = await command(ada, request('Go on', { toolName: 'generate' }))
  expect(text).toContain('Go on')
  expect(events.filter(({ type }) => type === 'text-delta').length).toBeGreaterThan(3)
  expect(events.at(-1)).toMatchObject({ type: 'finish' })
  expect((await command(service.visitor(), request('Go on', {}))).status).toBe(401)
  expect((await command(ada, { messages: [] })).status).toBe(400)
})
