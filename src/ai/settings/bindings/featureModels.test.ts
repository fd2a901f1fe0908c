import { expect, test } from 'vitest'
import type { AiConnection, AiModel } from '../../../contracts/ai/models.ts'
import { candidatesFor, currentModel, formatModelPrice } from './featureModels.ts'

const saved = (modelKey: string, rest: Partial<AiModel> = {}): AiModel => ({
  id: `saved-${modelKey}`,
  modelKey,
  name: modelKey,
  capabilities: { chat: true },
  enabled: true,
  ...rest,
})
const connection = (models: AiModel[]): AiConnection => ({
  id: 'c',
  name: 'Mine',
  provider: 'custom',
  enabled: true,
  models,
})
const offered = { modelKey: 'a', name: 'Model A', capabilities: { chat: true, vision: true } }

test('what people set about a model holds over what the provider says of it', () => {
  const models = [saved('a', { capabilities: { vision: false } }), saved('b'), saved('c', { enabled: false })]
  const overview = { connections: [connection(models)], bindings: [] }
  const found = candidatesFor('chat', overview, { c: [offered] })
  expect(found[0]?.models).toMatchObject([{ name: 'Model A', savedId: 'saved-a' }, { savedId: 'saved-b' }])
  expect(candidatesFor('vision', overview, { c: [offered] })).toEqual([])
})

test('a model that can no longer serve a feature is not shown as chosen', () => {
  const bindings = [{ feature: 'chat' as const, modelId: 'saved-a' }]
  const chosenIn = (enabled: boolean) => {
    const overview = { connections: [{ ...connection([saved('a')]), enabled }], bindings }
    return currentModel('chat', overview, candidatesFor('chat', overview, {}))?.modelKey
  }
  expect([chosenIn(true), chosenIn(false)]).toEqual(['a', undefined])
})

test.each([
  [undefined, '—'],
  [0, '$0'],
  [0.005, '$0.0050'],
  [0.5, '$0.500'],
  [2, '$2.00'],
])('a price of %s reads %s', (price, text) => {
  expect(formatModelPrice(price)).toBe(text)
})
