import type { ModelServer } from '../ModelServer.ts'
import { demoFetch } from './demoFetch.ts'

const demo = {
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
    },
  },
  { ...demo, id: 'demo-text', modelKey: 'demo-text', name: 'Demo, text only', capabilities: { chat: true } },
]
