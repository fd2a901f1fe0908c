import { expect, test } from 'vitest'
import { markdownToHtml } from './markdownToHtml.ts'

test('definitions do not leak into the next note', () => {
  expect(markdownToHtml('[^a] [b]\n\n[^a]: c\n\n[b]: /d')).toContain('href="/d"')
  expect(markdownToHtml('[^a] [b]')).toBe('<p>[^a] [b]</p>')
})

test('unclosed elements do not leak into the next note', () => {
  markdownToHtml('<callout>\nx</callout>')
  expect(markdownToHtml('a\n\n    - [ ] b')).toContain('<pre><code>- [ ] b')
})
