import { expect, test } from 'vitest'
import { mathPlugins } from '../math/mathPlugins.ts'
import { markdownToHtml } from './markdownToHtml.ts'

test('definitions do not leak into the next note', () => {
  expect(markdownToHtml('[^a] [b]\n\n[^a]: c\n\n[b]: /d')).toContain('href="/d"')
  expect(markdownToHtml('[^a] [b]')).toBe('<p>[^a] [b]</p>')
})

test('unclosed elements do not leak into the next note', () => {
  markdownToHtml('<callout>\nx</callout>')
  expect(markdownToHtml('a\n\n    - [ ] b')).toContain('<pre><code>- [ ] b')
})

test.each([
  ['- a\n  ```\n  b\n  c\n  ```', 'b\nc\n'],
  ['- a\n  $$\n  b\n  c\n  $$', 'b\nc'],
  ['- a\n  <pre>\n  b\n  c\n  </pre>', 'b\nc\n'],
])('lines under the text of an item stay apart: %j', (markdown, lines) => {
  expect(markdownToHtml(markdown, mathPlugins)).toContain(lines)
})
