import { expect, test } from 'vitest'
import { countWords, plainExcerpt } from './noteExcerpt.ts'

test.each([
  ['```js\nx\n```', '[代码片段]'],
  ['a ![cat](/c.png) b', 'a [图片] b'],
  ['<img src="/api/file/a.png" width="3" /> a', '[图片] a'],
  ['| x | y |\n| --- | --- |\n| 1 \\| 2 | |\n\n|a| = 1', 'x y 1 | 2 |a| = 1'],
  ['see [the **plan**](/p) or <https://a.b/c_d_e>', 'see the plan or https://a.b/c_d_e'],
  ['**-200 €** for 10-12 h on <date value="2026-12-28" />, 3 > 2', '-200 € for 10-12 h on 2026-12-28, 3 > 2'],
  ['One\\\n**two\nthree** well-known #tags', 'One two three well-known #tags'],
  ['Buy:\n- [x] milk\n  - [ ] figs [x] ', 'Buy: milk figs [x]'],
  ['Plan \\[draft\\] costs \\$5&#x20;', 'Plan [draft] costs $5'],
  ['Euler: $e^{i\\pi}=-1$, *so*\n\n$$\na_1 > 0\n$$', 'Euler: $e^{i\\pi}=-1$, so $$ a_1 > 0 $$'],
  ['$5 for *two*, $6 for three', '$5 for two, $6 for three'],
  ['---\ntags: a\n---\nSee below', 'See below'],
  ['`a` <!-- b `c --> d ``<i>`` <!-- e', 'a d <i> <!-- e'],
  ['[a](x [b](y) c', '[a](x b c'],
  ['<!-- note --><span style="color:red">red</span> `<b>`', 'red <b>'],
])('%j reads %j', (content, excerpt) => {
  expect(plainExcerpt(content)).toBe(excerpt)
})

test.each([
  ['会议 plan 42', 4],
  ['', 0],
  ['café nai\u0308ve', 2],
  ['हिन्दी में लिखना', 3],
  ['می\u200Cخواهم بروم', 2],
  ['ภาษาไทยง่าย ok', 4],
])('%j has %s words', (content, words) => {
  expect(countWords(content)).toBe(words)
})

test.each(['`', '| ', '<!--', '[', '[a](', '``` ', '<a ', '$', '$a ', '---\na: b\n-a: b\n-a: b\n'])(
  'two megabytes of %j are read in a moment',
  (beginning) => {
    const text = beginning.repeat(2_000_000 / beginning.length)
    // Of this thread alone: on a busy machine, any text takes long.
    const before = process.threadCpuUsage()
    countWords(text)
    expect(process.threadCpuUsage(before).user / 1000).toBeLessThan(4000)
  },
)

test('properties that never end are read in a moment', { timeout: 30_000 }, () => {
  expect(countWords(`---\na: b\n${'-a: b\n'.repeat(40)}`)).toBe(82)
})
