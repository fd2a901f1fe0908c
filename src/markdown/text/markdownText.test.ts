import { expect, test } from 'vitest'
import { escapeUnclosedHtmlTags } from './escapeUnclosedHtmlTags.ts'
import { normalizeMarkdown, stripLineEnds } from './normalizeMarkdown.ts'
import { readableText } from './readableText.ts'
import { splitHashtags } from './splitHashtags.ts'
import {
  markUnlinkedAutolinks,
  prepareMarkdownForEditor,
  stripUnlinkedSentinel,
} from './unlinkedAutolinks.ts'
import { withoutLayouts } from './withoutLayouts.ts'

test('splits a text at its hashtags, except inside HTML tags', () => {
  const tag = (path: string) => ({ type: 'tag', path, children: [{ text: '' }] })
  expect(splitHashtags('see #work/plan，<a title="x #top"> #a')).toEqual([
    { text: 'see ' },
    tag('work/plan'),
    { text: '，<a title="x #top"> ' },
    tag('a'),
  ])
  expect(splitHashtags('I <3 #a')).toMatchObject([{ text: 'I <3 ' }, { path: 'a' }])
  expect(splitHashtags('')).toEqual([{ text: '' }])
})

test('a text has its signs, dates and frames as people read them', () => {
  const stored =
    'p \\< 0.05 on <date value="2027-01-01" />,\\\n<date>next week</date> or 14\\. May, not `\\<date>` or \\<date>'
  expect(readableText(stored)).toBe('p < 0.05 on 2027-01-01,\nnext week or 14. May, not `\\<date>` or <date>')
  expect(readableText('<toggle>6 · 7?</toggle>\n\n42\n\n<!-- /toggle -->\n\nNext')).toBe(
    '6 · 7?\n\n42\n\nNext',
  )
  const callout = '<callout icon="💡">\n\n<u>Buy</u> it<!---->\n\n</callout>'
  expect(readableText(`${callout}\n\n${callout}\n\n~~~\n\n\n\n~~~`)).toBe(
    'Buy it\n\nBuy it\n\n~~~\n\n\n\n~~~',
  )
  expect(readableText('&#x20; C  G &amp;\n`&amp;` \\&amp;')).toBe('  C  G &\n`&amp;` &amp;')
  const code = '```js\nconst a = `b`\nreturn `<span>c</span>`\n```\n\n    <u>d</u>'
  expect(readableText(code)).toBe(code)
})

test.each([
  ['an unclosed tag', 'a <div class="x"> b', 'a &lt;div class="x"> b'],
  ['a tag closed on a later line', '<u>a\nb</u> </i>', '<u>a\nb</u> </i>'],
  ['void and self-closing tags', '<br> <img src="a"> <toc> <x />', '<br> <img src="a"> <toc> <x />'],
  [
    'void tags that would show nothing',
    'cp <source> --to=<file> <video>\n<source src="a">\n</video> <video src="a"></video>',
    'cp &lt;source> --to=&lt;file> <video>\n<source src="a">\n</video> <video src="a"></video>',
  ],
  ['such a word in a fold', '<details>type <input></details>', '<details>type &lt;input></details>'],
  [
    'code',
    '`<a>` `` <b>` `` \\`<c>`\n~~~\n<d>\n```\n~~~ \n<e>',
    '`<a>` `` <b>` `` \\`&lt;c>`\n~~~\n<d>\n```\n~~~ \n&lt;e>',
  ],
  [
    'code in a quote and a list',
    '> ```\n> <a>\n\n<b>\n\n- ```\n  <c>\n\n<d>',
    '> ```\n> <a>\n\n&lt;b>\n\n- ```\n  <c>\n\n&lt;d>',
  ],
  [
    'code by its indent',
    'List<a>\n    <b>\n\n    List<a>\n\n\t<c>\n\n- d\n\n    <e>\n\n        <f>',
    'List&lt;a>\n    &lt;b>\n\n    List<a>\n\n\t<c>\n\n- d\n\n    &lt;e>\n\n        <f>',
  ],
  ['a tag broken over two lines', '<di\nv> <a\nb>', '<di\nv> <a\nb>'],
  ['an escaped tag', '\\<a> \\\\<b>', '\\<a> \\\\&lt;b>'],
  ['a URL in angle brackets', '[a](<my plan.pdf>)\n[b]: <c d>', '[a](<my plan.pdf>)\n[b]: <c d>'],
  [
    'a tag in a callout, which stays one',
    '<callout>\n\nList<u>\n\n<column>\n\n<b>a</b>\n\n</column>\n\n</callout>\n\n</callout>',
    '<callout>\n\nList&lt;u>\n\n<column>\n\n<b>a</b>\n\n</column>\n\n</callout>\n\n</callout>',
  ],
  ['a comment', '<!-- <a> --> <!-- b', '<!-- <a> --> &lt;!-- b'],
])('escapes what would swallow the rest of a note: %s', (_, text, escaped) => {
  expect(escapeUnclosedHtmlTags(text)).toBe(escaped)
  expect(escapeUnclosedHtmlTags(escaped)).toBe(escaped)
})

test('removes zero-width characters and non-breaking spaces outside of code', () => {
  expect(normalizeMarkdown('\u200B\u200D#a\r\n\uFEFF#b \u200Bc')).toBe('#a\r\n#b \u200Bc')
  expect(normalizeMarkdown('a&NBSP;b&#x00A0;c\u00A0d `&nbsp;` \\&nbsp;')).toBe('a b c d `&nbsp;` \\&nbsp;')
})

test('removes what nobody sees at the ends of lines, but no empty paragraph', () => {
  const text = 'https://a.b&#x20;\r\n#c\u200B\n\n\u200B\n\n- \u200B\n\n`d\u200B` \\&#x20;'
  expect(stripLineEnds(text)).toBe('https://a.b\r\n#c\n\n\u200B\n\n- \u200B\n\n`d\u200B` \\&#x20;')
})

test('text that looks like a URL stays unlinked', () => {
  const stored = markUnlinkedAutolinks('me\\@x.y HTTPS\\://z www\\.a `me\\@x.y` a\\:b')
  const mark = '<!--quenzo-unlinked-->'
  expect(stored).toBe(`me${mark}@x.y HTTPS${mark}://z www${mark}.a \`me\\@x.y\` a\\:b`)
  const prepared = [{ type: 'p', children: [{ bold: true, text: prepareMarkdownForEditor(stored) }] }]
  expect(stripUnlinkedSentinel(prepared)).toEqual([
    { type: 'p', children: [{ bold: true, text: 'me@x.y HTTPS://z www.a `me\\@x.y` a\\:b' }] },
  ])
})

// This runs for every note in the feed.
test.each(['<a ', '<!--', '` `` ', '$ ', '\\', '> ', '\t', '<a>', '```\n', 'a\u200B', '&#x20;'])(
  'a long text of only %j is normalized quickly',
  { timeout: 10_000 },
  (part) => {
    const text = part.repeat(300_000 / part.length)
    expect(stripLineEnds(normalizeMarkdown(`${text}x`)).length).toBeGreaterThan(text.length)
  },
)

test('comments about looks are left out, but for those in code', () => {
  const comment = '<!-- layout {"align":"center"} -->\n\n'
  expect(
    withoutLayouts(`${comment}a\n\n> ${comment.replace('\n\n', '\n>\n')}> b\n\n~~~\n${comment}~~~`),
  ).toBe(`a\n\n> b\n\n~~~\n${comment}~~~`)
})
