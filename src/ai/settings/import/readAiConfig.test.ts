import { expect, test } from 'vitest'
import { readAiConfig } from './readAiConfig.ts'

test('a configuration survives its address', () => {
  const config = {
    baseUrl: 'https://a.example/v1',
    apiKey: '~~>>??',
    llmModel: 'm',
    embeddingDimensions: 1536,
  }
  const parameter = btoa(JSON.stringify(config))
  expect(parameter).toContain('+')
  expect(readAiConfig(new URLSearchParams(`v=${parameter}`).get('v') ?? '')).toEqual({
    ...config,
    embeddingModel: '',
    embeddingDimensions: '1536',
  })
})

test.each(['%%%', btoa('no JSON'), btoa('null')])('%s holds none', (parameter) => {
  expect(() => readAiConfig(parameter)).toThrow()
})
