import { expect, test } from 'vitest'
import { parseNote } from '../parseNote.ts'
import { serializeMarkdown } from '../serialize/serializeMarkdown.ts'
import { isRichHtmlPaste } from './copiedHtml.ts'
import { htmlToMarkdown } from './htmlToMarkdown.ts'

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
  ['numbers that begin elsewhere', '<ol start="3"><li>a</ol><ol><li>b</ol>', '3. a\n\n1) b'],
  ['a list next to its item', '<ul><li>a</li><ul><li>b</li></ul></ul>', '- a\n  - b'],
  ['C++', '<pre><code class="language-c++">a</code></pre>', '```c++\na\n```'],
  ['code', `<pre><code class="x language-js">${code}\n</code></pre>`, `\`\`\`js\n${code}\n\`\`\``],
  [
    'code without the buttons beside it',
    '<pre><div><span>bash</span><button>Copy</button></div><div><code class="language-bash">ls -a</code></div></pre>',
    '```bash\nls -a\n```',
  ],
  ['code in a list', `<ul><li>a<pre>b\n  c</pre></li></ul>`, '- a\n\n  ```\n  b\n    c\n  ```'],
  [
    'lines of a code editor',
    '<div style="font-family: Menlo; white-space: pre;"><div>a</div><br><div>  b</div></div>',
    '```\na\n\n  b\n```',
  ],
  [
    'code and an address with "|" in a cell',
    '<table><tr><th>a</th></tr><tr><td><code>grep "a\\|b"</code> https://x.y/?a=1|2</td></tr></table>',
    '| a |\n| --- |\n| `grep "a\\`<!---->`\\|b"` [https://x.y/?a=1\\|2](https://x.y/?a=1\\|2) |',
  ],
  [
    'short rows',
    '<table><tr><th>a</th><th>b|c</th></tr><tr><td>1</td></tr></table>',
    '| a | b\\|c |\n| --- | --- |\n| 1 |  |',
  ],
  [
    'merged cells that would make millions of others',
    `<table>${'<tr><td colspan="1000" rowspan="60000">a</td></tr>'.repeat(3000)}</table>`,
    `| a |\n| --- |${'\n| a |'.repeat(2999)}`,
  ],
  ['a table without cells', '<table><tr></tr></table>', ''],
  ['empty marks', 'a<b></b><i> </i><a></a>b', 'a b'],
  ['whitespace next to marks', 'foo<b> bar </b>baz', 'foo **bar** baz'],
  [
    'links',
    '<a href="https://x.y/a_b">https://x.y/a_b</a> <a href="u"><img src="s" alt="t"></a> <a>x</a>',
    'https://x.y/a_b\n\n[![t](s)](u)\n\nx',
  ],
  ['a picture that leads to itself', '<a href="p"><img src="p"></a>', '![](p)'],
  ['a quote', '<blockquote><p>a</p><p>b</p></blockquote>', '> a\n>\n> b'],
  [
    'hidden elements',
    'a<svg><title>t</title></svg><i aria-hidden="true">i</i><script>s</script><!-- c -->',
    'a',
  ],
  [
    'questions that are buttons, and the text of a form',
    '<h3><button>When?</button></h3><form>a<select><option>b</option></select><button>c</button></form>d',
    '### When?\n\na\n\nd',
  ],
  ['wrapped lines in the source', '<p>one\n  - two</p>', 'one - two'],
  ['a backtick in code', '<code>a`b</code>', '``a`b``'],
  ['a number sign at the end of a heading', '<h2>Order #</h2>', '## Order \\#'],
  ['a fence in code', '<pre>````\na</pre>', '`````\n````\na\n`````'],
  [
    'the wrapper of an online word processor',
    '<b style="font-weight:normal"><h1>a</h1><ul><li><p>b</p></li></ul><table><tr><td>c</td></tr></table></b>',
    '# a\n\n- b\n\n| c |\n| --- |',
  ],
  ['a mark around blocks', '<i><p>a</p><ul><li>b</li></ul></i>', '_a_\n\n- _b_'],
  ['a link around blocks', '<a href="u"><h2>a</h2><p>b</p></a>', '## [a](u)\n\n[b](u)'],
  ['a list in a box of its item', '<ul><li>a<div><ul><li>b</li></ul></div></li></ul>', '- a\n  - b'],
  ['blocks in an item', '<ol><li><h3>a</h3><p>b</p></li><li>c</li></ol>', '1. ### a\n\n   b\n2. c'],
  [
    'items in boxes, and text beside items',
    '<ol>Pack:<div><li>a</li></div>\n<li>b</li><p>and <b>then</b></p><div><li>c</li></div></ol>',
    'Pack:\n1. a\n2. b\n   and **then**\n3. c',
  ],
  ['a list that begins with a list', '<ol><ul><li>a</li></ul><li>b</li></ol>', '- a\n1. b'],
  ['an item that is only a list', '<ul><li>a<ul><li><ul><li>b', '- a\n  - \u200B\n    - b'],
  ['line breaks preserved by a style', '<p style="white-space: pre-wrap"><b>a\nb</b></p>', '**a**\n**b**'],
  [
    'headings, quotes, code and tables in a cell',
    '<table><tr><th>Ship</th></tr><tr><td><h3>Aurora</h3>sails<blockquote>soon</blockquote>by<pre>a\nb</pre>and<table><tr><td>1</td><td>2</td></tr></table></td></tr></table>',
    '| Ship |\n| --- |\n| Aurora<br/>sails<br/>soon<br/>by<br/>`a`<br/>`b`<br/>and<br/>1<br/>2 |',
  ],
  [
    'pictures that tell a sender when they are read',
    'a<img src="https://x.y/o.gif" width="1" height="1"><img src="https://x.y/o" style="height: 1px; width: 1px"><img src="https://x.y/line.png" width="1" height="40">',
    'a\n\n![](https://x.y/line.png)',
  ],
  ['powers and indices', '10<sup>3</sup> m, H<sub>2</sub>O', '10<sup>3</sup> m, H<sub>2</sub>O'],
  [
    'powers by style, and in a formula without a source',
    '10<span style="vertical-align: super">3</span> <math><msup><mn>10</mn><mn>3</mn></msup></math>',
    '10<sup>3</sup> 10<sup>3</sup>',
  ],
  [
    'fractions, roots and indices in a formula without a source',
    '<math><mfrac><mn>1</mn><mn>2</mn></mfrac><mo>+</mo><mfrac><mrow><mi>a</mi><mo>+</mo><mi>b</mi></mrow><msqrt><mn>2</mn></msqrt></mfrac><msub><mi>x</mi><mn>1</mn></msub><msqrt><mrow><msubsup><mi>x</mi><mn>1</mn><mn>2</mn></msubsup><mo>+</mo><mn>1</mn></mrow></msqrt></math>',
    '1/2+(a+b)/√2x<sub>1</sub>√(x<sub>1</sub><sup>2</sup>+1)',
  ],
  ['whitespace next to a link', 'a<a href="u"> b <b>c</b> </a> d', 'a [b **c**](u) d'],
])('turns HTML into Markdown: %s', (_, html, markdown) => {
  expect(htmlToMarkdown(html)).toBe(markdown)
})

const link = (url: string, text = url) => ({ type: 'a', url, children: [{ text }] })

test.each([
  ['这是<em>重点</em>内容', [{ text: '这是' }, { text: '重点', italic: true }, { text: '内容' }]],
  ['un<i>believ</i>able', [{ text: 'un' }, { text: 'believ', italic: true }, { text: 'able' }]],
  ['<b>注意：</b>这里', [{ text: '注意：', bold: true }, { text: '这里' }]],
  ['<b>a</b><b>b</b>', [{ text: 'ab', bold: true }]],
  ['at https://x.y/~a/_b_/$c$.', [{ text: 'at ' }, link('https://x.y/~a/_b_/$c$'), { text: '.' }]],
  ['看https://x.y/a', [{ text: '看' }, link('https://x.y/a')]],
  ['wow!<a href="u">x</a>', [{ text: 'wow!' }, link('u', 'x')]],
  ['<a href="u)">a]b</a>', [link('u)', 'a]b')]],
])('%s looks the same in the editor', (html, children) => {
  expect(parseNote(htmlToMarkdown(html))).toEqual([{ type: 'p', children }])
})

test('an image keeps its URL and alt text', () => {
  expect(parseNote(htmlToMarkdown('<img src="a b.png" alt="c]d">'))).toMatchObject([
    { type: 'img', url: 'a b.png', caption: [{ text: 'c]d' }] },
  ])
})

test.each([
  '<br>',
  'a &nbsp; b',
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
])('the text %s is not parsed as Markdown', (text) => {
  const paragraph = document.createElement('p')
  paragraph.textContent = text
  const [block] = parseNote(htmlToMarkdown(paragraph.outerHTML))
  expect(block).toEqual({ type: 'p', children: [{ text }] })
  expect(parseNote(serializeMarkdown(block ? [block] : []))).toEqual([block])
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
