import { expect, test } from 'vitest'
import { stripMarkdownPreview } from './previewText.tsx'

test.each([
  ['![a harbour](/a.png)', 'a harbour'],
  ['# Title\n\n- one [two](/x)\n1. **three**', 'Title one two three'],
  ['```js\nconst a = 1\n```', 'const a = 1'],
  ['2\\*3 is *not* snake\\_case', '2*3 is not snake_case'],
  ['<b>fat</b> #tag', 'fat #tag'],
  ['_so_ |f_n| < 1 and y > 2', 'so |f_n| < 1 and y > 2'],
])('%j reads %j', (markdown, text) => {
  expect(stripMarkdownPreview(markdown)).toBe(text)
})
