import { createSlateEditor } from 'platejs'
import { expect, test, vi } from 'vitest'
import { MarkdownKit } from './MarkdownKit.ts'
import { normalizeEditorValue } from './normalizeEditorValue.ts'
import { parseMarkdown } from './parse/parseMarkdown.ts'
import { parseInlineMarkdown, parsePastedMarkdown, withoutListIndent } from './parse/parsePastedMarkdown.ts'
import { parseNote } from './parseNote.ts'
import { deserializeMarkdownSafely, serializeMarkdownSafely } from './safeConversion.ts'
import { serializeMarkdown } from './serialize/serializeMarkdown.ts'

const paragraph = (text: string) => ({ type: 'p' as const, children: [{ text }] })

test('a failed conversion keeps the text', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const fail = () => {
    throw new Error('broken')
  }
  expect(deserializeMarkdownSafely('a <!--quenzo-unlinked--> <b>', fail)).toEqual([paragraph('a  &lt;b>')])
  expect(serializeMarkdownSafely(fail, 'last')).toBe('last')
  expect(log).toHaveBeenCalledTimes(2)
  expect(deserializeMarkdownSafely('', () => [])).toEqual([paragraph('')])
  expect(serializeMarkdownSafely(() => undefined, 'last')).toBe('last')
})

test('media get a width, and those with a blob URL are removed', () => {
  const image = (properties: object) => ({ type: 'img', url: 'a', ...properties, children: [{ text: '' }] })
  const widths = [undefined, null, ' 300 ', '.5', '50%', '1e3', 40]
  const quote = {
    type: 'blockquote',
    children: [image({ url: ' BLOB:x' }), ...widths.map((width) => image({ width }))],
  }
  const [{ children } = quote] = normalizeEditorValue([quote])
  expect(children.map((child) => 'width' in child && child.width)).toEqual([
    '72%',
    '72%',
    300,
    0.5,
    '50%',
    '1e3',
    40,
  ])
})

test('list items have their number, indent and checkbox', () => {
  const items = parseNote('3. a\n   - [x] b\n   - c\n4. d').map(({ children: _, type: __, ...item }) => item)
  expect(items).toEqual([
    { indent: 1, listStyleType: 'decimal', listStart: 3, listRestartPolite: 3 },
    { indent: 2, listStyleType: 'todo', checked: true },
    { indent: 2, listStyleType: 'todo' },
    { indent: 1, listStyleType: 'decimal', listStart: 4 },
  ])
})

test('a callout in a list item is one, also with a list in it', () => {
  const types = parseNote('- a\n\n  <callout icon="💡">\n\n  - b\n\n  </callout>\n- c').map(
    ({ type }) => type,
  )
  expect(types).toEqual(['p', 'callout', 'p'])
})

test('content that only the editor can create is stored so that it is parsed again', () => {
  const mention = (value: string) => ({ type: 'mention' as const, value, children: [{ text: '' }] })
  const document = [
    {
      type: 'p' as const,
      children: [{ text: '' }, mention('a'), { text: '' }, mention('b/c'), { text: 'd # x' }],
    },
    { type: 'p' as const, children: [{ text: 'e' }, mention('f'), { text: ' me@x.y www.x.y http://x.y' }] },
    { type: 'p' as const, children: [{ text: ' g ', bold: true, underline: true }, { text: 'h' }] },
  ]
  const markdown = serializeMarkdown(document)
  expect(markdown).toBe(
    [
      '#a\u200B#b/c\u200Bd # x',
      'e\u200B#f me<!--quenzo-unlinked-->@x.y www<!--quenzo-unlinked-->.x.y http<!--quenzo-unlinked-->://x.y',
      '&#x20;**<u>g</u>** h',
    ].join('\n\n'),
  )
  expect(serializeMarkdown(parseNote(markdown))).toBe(markdown)
})

test('only changed blocks are serialized again', () => {
  const document = parseNote('- a\n- b\n\nc')
  const first = serializeMarkdown(document)
  const [, second] = document
  // The editor never mutates a block, so this change must not show.
  if (second) second.children = [{ text: 'secret' }]
  expect(serializeMarkdown(document)).toBe(first)
  expect(serializeMarkdown([...document, paragraph('d')])).toBe(`${first}\n\nd`)
})

test.each([
  ['$2x$\u200B3', '2x'],
  ['$m$F', 'm'],
])('a formula stays one, whatever is behind it: %j', (markdown, texExpression) => {
  const document = parseNote(markdown)
  expect(document[0]?.children).toContainEqual(expect.objectContaining({ texExpression }))
  expect(serializeMarkdown(document)).toBe(markdown)
})

test('a formula is stored without the blank that phones type behind it', () => {
  const formula = { type: 'inline_equation' as const, texExpression: 'E=mc^2 ', children: [{ text: '' }] }
  expect(serializeMarkdown([{ type: 'p', children: [formula] }])).toContain('$E=mc^2$')
})

test('without elements, HTML tags are text', () => {
  expect(parseMarkdown('<u>a</u><br />b', { withoutElements: true }).map(({ children }) => children)).toEqual(
    [[{ html: true, text: '<u>' }, { text: 'a' }, { html: true, text: '</u>' }, { text: '\nb' }]],
  )
})

test('a pasted part of a line keeps the whitespace around it', () => {
  expect(parsePastedMarkdown(' and **more** ')).toEqual([
    { type: 'p', children: [{ text: ' ' }, { text: 'and ' }, { bold: true, text: 'more' }, { text: ' ' }] },
  ])
  expect(parseInlineMarkdown('\n## a `b`')).toEqual([
    { text: '\n' },
    { text: 'a ' },
    { code: true, text: 'b' },
  ])
})

test.each([
  '[Bob]: hello\n[Ann]: hi\nbye',
  '[10:30]: called',
  '<!-- x -->',
  '<port>8080</port>',
  '<server-port>8080</server-port>',
  'a <title>b</title>',
  'a <!-- x --> b',
  '---\nname: x\n---',
  'if a[i](x) then handlers[name]()',
  '12*7,50 EUR and 3*9,00 EUR',
  '5~6 and 7~8',
  '14. January\n18. February\n3. March',
  '1. 2. 2028\n2. 3. 2028',
  '+ 100\n- 30',
  'Gas 112.07\n---------\nTotal 197.57',
  'Kind regards\n--\nAnn',
  '     C      G\nOn the tide\n  F\n\tI go',
])('pasted text stays visible: %j', (text) => {
  expect(parsePastedMarkdown(text)).toEqual([paragraph(text)])
})

test.each(['x\\-R]7*q*_Z', 'K7\\_x', '~/.config/*/x_*_y', '__init__', '$2b$10$N9q', '>x', '-'])(
  'each sign of the password, path or name %j counts',
  (word) => {
    expect(parsePastedMarkdown(`${word}\n`)).toEqual([paragraph(word)])
  },
)

test.each([
  '**a**',
  '`a`',
  '$x^2$',
  '[a](/x)',
  'a,me@x.y',
  'H<sub>2</sub>O',
  '这是**重要**的',
  ':smile:',
  '---',
])('the single word %j is Markdown', (word) => expect(parsePastedMarkdown(word)).toEqual(parseMarkdown(word)))

test.each(['- 30 EUR', '14. January'])('%j is no item behind other words', (text) => {
  expect(parsePastedMarkdown(text, true)).toEqual([paragraph(text)])
})

test.each([
  ['Two\n\n    one\n    two\n        three', 'Two\n\none\ntwo\n    three'],
  ['1. one\n\n    two', '1. one\n\n    two'],
  ['     C      G\nOn the tide', '     C      G\nOn the tide'],
])('only a list that Firefox has indented loses its indent: %j', (copied, text) => {
  expect(withoutListIndent(copied)).toBe(text)
})

test('in pasted text, only the definitions of its links are hidden', () => {
  expect(parsePastedMarkdown('[a]\n\n[a]: /x\n[a]: /y\n[b]: /z')).toMatchObject([
    { children: [{ type: 'a', url: '/x' }] },
    { type: 'hidden_block', source: '[a]: /x' },
    paragraph('[a]: /y\n[b]: /z'),
  ])
})

test('a heading that is a task keeps its checkbox, but is stored as plain text', () => {
  const task = { indent: 1, listStyleType: 'todo', checked: true }
  expect(serializeMarkdown([{ ...paragraph('a'), ...task, type: 'h2' }])).toBe('- [x] a')
})

test('the editor converts in both directions', () => {
  const editor = createSlateEditor({ plugins: MarkdownKit, value: [paragraph('# a')] })
  expect(editor.api.markdown.serialize()).toBe('\\# a')
  expect(editor.api.markdown.deserialize('\\# a')).toEqual([paragraph('# a')])
})
