import { expect, test } from 'vitest'
import { readNote } from '../openNote.ts'
import { writeMarkdown } from '../write/writeMarkdown.ts'
import { htmlToMarkdown } from './htmlToMarkdown.ts'
import { isRichHtmlPaste } from './isRichHtmlPaste.ts'

const code = 'if (x) {\n\n\n    y()\n}'

test.each([
  ['blank', ' \n', ''],
  [
    'headings and paragraphs',
    '<h2> A  <b>b</b></h2><p>one</p>\n<p>two&nbsp;&nbsp;words</p>',
    '## A **b**\n\none\n\ntwo  words',
  ],
  ['nested lists', '<ul><li>a<ul><li>b</li></ul></li><li>c</li></ul>text', '- a\n  - b\n- c\n\ntext'],
  ['numbered lists', '<ol><li>a<ol><li>b</li></ol></li></ol>', '1. a\n   1. b'],
  ['a list beside its item', '<ul><li>a</li><ul><li>b</li></ul></ul>', '- a\n  - b'],
  ['code', `<pre><code class="x language-js">${code}\n</code></pre>`, `\`\`\`js\n${code}\n\`\`\``],
  ['code in a list', `<ul><li>a<pre>b\n  c</pre></li></ul>`, '- a\n\n  ```\n  b\n    c\n  ```'],
  [
    'lines of a code editor',
    '<div style="font-family: Menlo; white-space: pre;"><div>a</div><br><div>  b</div></div>',
    '```\na\n\n  b\n```',
  ],
  [
    'short rows',
    '<table><tr><th>a</th><th>b|c</th></tr><tr><td>1</td></tr></table>',
    '| a | b\\|c |\n| --- | --- |\n| 1 |  |',
  ],
  ['a table without cells', '<table><tr></tr></table>', ''],
  ['empty marks', '<b></b><a></a>', '****'],
  ['blanks beside marks', 'foo<b> bar </b>baz', 'foo **bar** baz'],
  [
    'links',
    '<a href="https://x.y/a_b">https://x.y/a_b</a> <a href="u"><img src="s" alt="t"></a> <a>x</a>',
    'https://x.y/a_b [![t](s)](u) x',
  ],
  ['a quote', '<blockquote><p>a</p><p>b</p></blockquote>', '> a\n>\n> b'],
  [
    'what nobody reads',
    'a<svg><title>t</title></svg><i aria-hidden="true">i</i><script>s</script><!-- c -->',
    'a',
  ],
  ['lines that the source wraps', '<p>one\n  - two</p>', 'one - two'],
  ['a backtick in code', '<code>a`b</code>', '`a\\`b`'],
])('turns HTML into Markdown: %s', (_, html, markdown) => {
  expect(htmlToMarkdown(html)).toBe(markdown)
})

test.each([
  '<br>',
  '{name}',
  '*args, **kw',
  '_x_',
  '[a](b)',
  '$5 and $6',
  '# x',
  '1. x',
  '- x',
  'a \\* b',
  '&amp;',
  '`x`',
])('a page that says %s still says so in the editor', (text) => {
  const paragraph = document.createElement('p')
  paragraph.textContent = text
  const [block] = readNote(htmlToMarkdown(paragraph.outerHTML))
  expect(block).toEqual({ type: 'p', children: [{ text }] })
  expect(readNote(writeMarkdown(block ? [block] : []))).toEqual([block])
})

test.each([
  ['a table', '<table><tr>', true],
  ['a heading', '<H2>a</H2>', true],
  ['a page header', '<header>a</header>', false],
  ['a bold word', '<b>a</b>', false],
  ['a long text', `<b>${'a'.repeat(1200)}</b>`, true],
])('copied HTML with %s and whether it counts as rich', (_, html, isRich) => {
  expect(isRichHtmlPaste(html)).toBe(isRich)
})
