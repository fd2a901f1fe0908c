import { expect, test } from 'vitest'
import { modelMark } from './marks.ts'
import { formatModelName } from './modelNames.ts'

test.each([
  ['google/gemini-2.5-pro', 'gemini 2.5 PRO'],
  ['openai/gpt-4o_mini', 'gpt 4o mini'],
  ['approach-pro', 'approach PRO'],
  ['//', '//'],
  [' a//b_-_c / ', 'b c'],
])('%j reads %j', (name, expected) => {
  expect(formatModelName(name)).toBe(expected)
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
