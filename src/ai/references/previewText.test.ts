import { render } from '@testing-library/react'
import { createElement } from 'react'
import { expect, test } from 'vitest'
import { NotePreview, stripMarkdownPreview } from './previewText.tsx'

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

test('a long note highlights only what two lines can show', () => {
  const { container } = render(createElement(NotePreview, { content: 'e '.repeat(50_000), query: 'e' }))
  expect(container.querySelectorAll('mark').length).toBeLessThan(1000)
})
