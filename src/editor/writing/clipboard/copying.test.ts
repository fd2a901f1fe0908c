import { expect, test } from 'vitest'
import { plainText } from '../../document/plainText.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { copiedHtml } from './copiedHtml.ts'

test.each([
  ['some **bold** #work/now $x^2$', 'some <strong>bold</strong> #work/now $x^2$', 'some bold #work/now x^2'],
  [
    '- one\n  - two\n- three',
    '<ul>\n<li>one\n<ul>\n<li>two</li>\n</ul>\n</li>\n<li>three</li>\n</ul>',
    'one\ntwo\nthree',
  ],
  ['```js\na < b\n\nc\n```', '<pre><code class="language-js">a &lt; b\n\nc\n</code></pre>', 'a < b\n\nc'],
  ['<!-- layout {"align":"center"} -->\n\na **b**', 'a <strong>b</strong>', 'a b'],
  ['a\n\n## b', '<p>a</p>\n<h2>b</h2>', 'a\nb'],
])('%s is copied as HTML and as plain text', (markdown, html, text) => {
  const fragment = parseNote(markdown)
  expect(copiedHtml(fragment).trim()).toBe(html)
  expect(plainText(fragment)).toBe(text)
})
