import { expect, test } from 'vitest'
import { modelMark } from './marks.ts'
import { accountName, formatModelName } from './modelNames.ts'

test.each([
  ['google/gemini-2.5-pro', 'gemini 2.5 PRO'],
  ['openai/gpt-4o_mini', 'gpt 4o mini'],
  ['approach-pro', 'approach PRO'],
  ['//', '//'],
  [' a//b_-_c / ', 'b c'],
])('%j reads %j', (name, expected) => {
  expect(formatModelName(name)).toBe(expected)
})

test('two accounts at one provider are told apart', () => {
  const models = [
    { id: '1', name: 'a', provider: 'openai', label: 'OpenAI' },
    { id: '2', name: 'a', provider: 'openai', label: 'Work' },
    { id: '3', name: 'a', provider: 'openai', label: 'OpenAI 2' },
    { id: '4', name: 'b', provider: 'google', label: 'Mine' },
  ]
  const names = models.map((model) => accountName(model, models, false))
  expect(names).toEqual(['OpenAI', 'OpenAI (Work)', 'OpenAI 2', 'Google'])
})

test.each([
  ['bge-rerank', 'baai'],
  ['jina-rerank', 'voyage'],
  ['LlamaIndex', 'llamaindex'],
  ['code-llama', 'meta'],
  ['something', 'openai'],
])('%s has the mark of %s', (name, mark) => {
  // The build inlines small pictures as data URLs, which contain their title.
  expect(decodeURIComponent(modelMark(name).url).toLowerCase()).toContain(mark)
})
