import { expect, test } from 'vitest'
import { highlight, loadGrammar } from './highlighter.ts'

test('a line with thousands of tokens has no colours, and those around it keep theirs', async () => {
  await loadGrammar()
  const long = `[${'1, '.repeat(2000)}1]`
  const [first, line, last] = highlight(`[1,\n${long},\n1]`, 'json')
  expect(line).toEqual([{ text: `${long},`, className: '' }])
  for (const short of [first, last]) expect(short).toContainEqual({ text: '1', className: 'hljs-number' })
})
