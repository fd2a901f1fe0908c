import { expect, test, vi } from 'vitest'
import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import { parseCustomViewMessage } from '../messages/customViewMessage.ts'
import { answerViewRequest, isViewRequest, type ViewServices } from './answerViewRequest.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'

async function ask(fields: object, services: Partial<ViewServices>) {
  const data = { source: 'quenzo-custom-ui', version: 1, viewId: 'beans', ...fields }
  const message = parseCustomViewMessage({ source: window, origin: 'null', data }, window, 'beans')
  if (!message || !isViewRequest(message)) throw new Error('not a request')
  const base = { appId: 'org.example', title: 'Beans', capabilities: [], onChunk: vi.fn() }
  const { value, error } = await answerViewRequest(message, { ...base, ...services })
  return error ?? value
}

const underDevelopment = (): LoadedCustomView => ({
  html: '<html>',
  width: 360,
  height: 520,
  minWidth: 48,
  minHeight: 48,
  resizable: true,
  resizeAxis: 'both',
  presentation: 'embedded',
  capabilities: ['ai:generate', 'companion:activity'],
  networkDomains: [],
  storage: new Map(),
  assets: new Map(),
  entities: new Map(),
  onActivity: vi.fn(),
})

const generate = { action: 'ai-generate', requestId: 'ai_1', prompt: 'Beans?' }
const availability = { action: 'ai-availability', requestId: 'ai_1', feature: 'chat' }
const activity = {
  action: 'companion-activity',
  requestId: 'companion_1',
  entityId: 'bean',
  occurrenceKey: '2026-12-27',
}
const reveal = { action: 'secret', requestId: 'secret_1', operation: 'reveal', payload: { id: 'bean' } }
const read = { action: 'storage', requestId: 'storage_1', operation: 'get', key: 'sorting' }

test.each([
  ['AI without permission', generate, 'CAPABILITY_DENIED', 'AI_REQUIRES_INSTALLED_APP'],
  [
    'whether there is AI',
    availability,
    { feature: 'chat', available: false },
    { feature: 'chat', available: false },
  ],
  ['an activity', activity, 'CAPABILITY_DENIED', 'COMPANION_ACTIVITY_REQUIRES_INSTALLED_APP'],
  ['a secret', reveal, 'SECRET_CLIENT_UNAVAILABLE', 'SECRETS_REQUIRE_INSTALLED_APP'],
  ['a setting', read, 'DATA_CLIENT_UNAVAILABLE', null],
])('%s: what a view gets without a client, and under development', async (_, request, alone, developed) => {
  expect(await ask(request, {})).toEqual(alone)
  expect(await ask(request, { loaded: underDevelopment() })).toEqual(developed)
})

test('a view under development keeps its data on the page', async () => {
  const loaded = underDevelopment()
  const entity = (operation: string, payload: object) =>
    ask({ action: 'entity', requestId: 'entity_1', operation, payload }, { loaded })
  const bean = { typeKey: 'bean', data: { name: 'Pinto' }, idempotencyKey: 'first' }
  const created = await entity('create', bean)
  expect(await entity('create', bean)).toBe(created)
  const { id: entityId } = created as { id: string }
  const trashed = await entity('trash', { entityId, baseVersion: 1 })
  expect(trashed).toMatchObject({ version: 2, trashedAt: expect.any(String) })
  expect(await entity('update', { entityId, baseVersion: 1, data: {} })).toBe('VERSION_CONFLICT')
  expect(await entity('restore', { entityId: 'pea', baseVersion: 1 })).toBe('ENTITY_NOT_FOUND')
  expect(await entity('query', { typeKey: 'bean' })).toEqual({ items: [], nextCursor: null })
  expect(await entity('query', { typeKey: 'bean', status: 'trashed' })).toMatchObject({ items: [trashed] })
})

test('an agent on this computer answers, if the user has chosen it', async () => {
  type Listener = (heard: { requestId: string; event: object }) => void
  let listener: Listener = () => {}
  const said = (delta: string, phase?: string) => ({
    type: 'assistant.text.delta',
    itemId: phase ?? 'answer',
    payload: { delta, phase },
  })
  const runQuickToolCodex = vi.fn(async ({ requestId }: { requestId: string; input: string }) => {
    for (const event of [said('Hm.', 'commentary'), said('Pinto'), said(' beans')])
      listener({ requestId, event })
    listener({ requestId: 'another', event: said('Peas') })
    return { text: 'Pinto beans!' }
  })
  const onQuickToolCodexEvent = (added: Listener) => {
    listener = added
    return () => {}
  }
  vi.stubGlobal('quenzoDesktop', { startAgentTurn: vi.fn(), runQuickToolCodex, onQuickToolCodexEvent })
  localStorage.setItem('selectedAgentRuntime', '"codex"')
  const onChunk = vi.fn()
  const services = { capabilities: ['ai:generate' as const], onChunk }
  expect(await ask(availability, services)).toEqual({ feature: 'chat', available: true })
  expect(await ask({ ...generate, action: 'ai-generate-stream' }, services)).toEqual({ text: 'Pinto beans!' })
  expect(onChunk.mock.calls.flat()).toEqual(['Pinto', ' beans', '!'])
  expect(runQuickToolCodex.mock.lastCall?.[0].input).toMatch(/asked for\.\n\nUser request:\nBeans\?$/)
  vi.unstubAllGlobals()
  localStorage.clear()
})

test('a view under development hears which permission it will need', async () => {
  const capabilities: Capability[] = ['data:own:read', 'assets:own:write']
  const loaded = { ...underDevelopment(), capabilities }
  await ask(read, { loaded })
  await ask({ ...read, operation: 'set', value: 1 }, { loaded })
  const picture = { fileName: 'bean.png', mediaType: 'image/png', data: 'YmVhbnM=' }
  await ask({ ...picture, action: 'asset-upload', requestId: 'asset_1', entityTypeKey: 'bean' }, { loaded })
  const errors = vi.mocked(loaded.onActivity).mock.calls.filter(([{ kind }]) => kind === 'error')
  expect(errors.map(([{ detail }]) => detail)).toEqual([
    'storage: installed, it needs state:own:write',
    'asset-upload: installed, it needs data:own:write',
  ])
})
