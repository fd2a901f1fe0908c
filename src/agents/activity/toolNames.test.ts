import { expect, test } from 'vitest'
import { prettifyToolName, toolCallSummary, toolDetailLines, toolIconName } from './toolNames.ts'

test.each([
  ['mcp__quenzo__search_notes', 'tabler:search'],
  ['note_create', 'navigation:notes'],
  ['ls', 'tabler:folder'],
  ['run_command', 'tabler:terminal'],
  ['fetch', 'tabler:file-text'],
  ['something', 'tabler:tool'],
])('%s has the icon %s', (name, icon) => {
  expect(toolIconName(name)).toBe(icon)
})

test.each([
  ['searchNotesTool', 'Search Notes'],
  ['web-search-tool', 'Web search'],
  ['search_notes', 'Search notes'],
])('%s is called %s', (name, shown) => {
  expect(prettifyToolName(name)).toBe(shown)
})

const circle: Record<string, unknown> = {}
circle.self = circle

test.each<[unknown, unknown, string]>([
  [{ query: ' cats ' }, undefined, 'cats'],
  [{}, { title: 'Found' }, 'Found'],
  [{ a: 1 }, undefined, '{"a":1}'],
  [undefined, undefined, '…'],
  [circle, undefined, '…'],
  [{ title: 'x'.repeat(100) }, undefined, `${'x'.repeat(80)}…`],
])('%j is summed up', (args, result, expected) => {
  expect(toolCallSummary(args, result)).toBe(expected)
})

test('details end after some lines', () => {
  expect(toolDetailLines('a\n'.repeat(20))).toHaveLength(6)
  expect(toolDetailLines(Array(50).fill(1))).toHaveLength(12)
})
