import type { AiConnection } from '../../../../src/contracts/ai/models.ts'
import type { ModelServer } from '../ModelServer.ts'
import { demoFetch } from './demoFetch.ts'

const demo = {
  connection: 'Demo',
  provider: 'demo',
  baseURL: 'http://demo.invalid/v1',
  key: 'demo',
  fetch: demoFetch,
  countUse: async () => {},
}

/** Models without a provider, to try everything that models do. */
export const demoModels: readonly ModelServer[] = [
  {
    ...demo,
    id: 'demo',
    modelKey: 'demo',
    name: 'Demo',
    capabilities: {
      chat: true,
      vision: true,
      tools: true,
      webSearch: true,
      reasoning: true,
      transcription: true,
      imageGeneration: true,
      embedding: true,
    },
  },
  { ...demo, id: 'demo-text', modelKey: 'demo-text', name: 'Demo, text only', capabilities: { chat: true } },
]

/** Stands among the connections, so that people can choose these models for anything that they do. */
export const demoConnection: AiConnection = {
  id: 'demo',
  name: 'Demo',
  provider: 'demo',
  enabled: true,
  isBuiltIn: true,
  models: demoModels.map(({ id, modelKey, name, capabilities }) => ({
    id,
    modelKey,
    name,
    capabilities,
    enabled: true,
  })),
}
