import { expect, test } from 'vitest'
import { noteHtml } from './noteHtml.ts'

test('a note knows nothing of the footnotes and addresses of the one before', () => {
  expect(noteHtml('[^a] [b]\n\n[^a]: c\n\n[b]: /d')).toContain('href="/d"')
  expect(noteHtml('[^a] [b]')).toBe('<p>[^a] [b]</p>')
})

test('a note with an element that is never left changes no other note', () => {
  noteHtml('<callout>\nx</callout>')
  expect(noteHtml('a\n\n    - [ ] b')).toContain('<pre><code>- [ ] b')
})
