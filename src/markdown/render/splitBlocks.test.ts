import { expect, test } from 'vitest'
import { noBlocks, splitBlocks } from './splitBlocks.ts'

const text = `# Title

A paragraph
over two lines.

- one

  a part of it
- two

\`\`\`js
const a = 1

const b = 2
\`\`\`

$$
x = 1
+ 2

> 0
$$

| a | b |
|---|---|
| 1 | 2 |

<column_group>

<column width="50%">

one

two

</column>

</column_group>

1. first

2. second
`

test('a text that arrives letter by letter splits as it does at once', () => {
  let blocks = noBlocks
  for (let end = 1; end <= text.length; end++) blocks = splitBlocks(text.slice(0, end), blocks)
  expect(blocks).toEqual(splitBlocks(text))
  expect(blocks.finished.map((block) => block.trim().split('\n').length)).toEqual([1, 2, 4, 5, 6, 3, 11])
  expect(blocks.finished.join('') + blocks.last).toBe(text)
})

test('another text begins anew', () => {
  expect(splitBlocks('short', splitBlocks(text))).toEqual({ finished: [], last: 'short', length: 0 })
})
