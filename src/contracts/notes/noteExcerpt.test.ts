import { expect, test } from 'vitest'
import { countWords, plainExcerpt } from './noteExcerpt.ts'

test.each([
  ['```js\nx\n```', '[代码片段]'],
  ['a ![cat](/c.png) b', 'a [图片] b'],
  ['<img src="/api/file/a.png" width="3" /> a', '[图片] a'],
  ['see [the **plan**](/p)', 'see the plan'],
  ['well-known #tag', 'well known tag'],
  ['Plan \\[draft\\] costs \\$5&#x20;', 'Plan [draft] costs $5'],
  ['---\ntags: a\n---\nSee below', 'See below'],
  ['<!-- note --><span style="color:red">red</span> `<b>`', 'red <b'],
])('%j reads %j', (content, excerpt) => {
  expect(plainExcerpt(content)).toBe(excerpt)
})

test.each([
  ['会议 plan 42', 4],
  ['', 0],
  ['café naïve', 2],
])('%j has %s words', (content, words) => {
  expect(countWords(content)).toBe(words)
})

test.each([
  '`'.repeat(100_000),
  '<!--'.repeat(50_000),
  '[a]('.repeat(50_000),
  '``` '.repeat(50_000),
  '<a '.repeat(50_000),
])('a hostile text is read in a moment', (content) => {
  const start = performance.now()
  countWords(content)
  expect(performance.now() - start).toBeLessThan(5000)
})
