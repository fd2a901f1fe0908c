import { createSlateEditor } from 'platejs'
import { expect, test, vi } from 'vitest'
import { MarkdownKit } from './MarkdownKit.ts'
import { normalizeEditorValue } from './normalizeEditorValue.ts'
import { readNote } from './openNote.ts'
import { readMarkdown } from './read/readMarkdown.ts'
import { readInlineMarkdown, readPastedMarkdown } from './readInlineMarkdown.ts'
import { deserializeMarkdownSafely, serializeMarkdownSafely } from './safeConversion.ts'
import { writeMarkdown } from './write/writeMarkdown.ts'

const paragraph = (text: string) => ({ type: 'p' as const, children: [{ text }] })

test('a failed conversion keeps the text that there was', () => {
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

test('media get a width, and lose an address that nobody else has', () => {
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

test('lists know their numbers, depths and boxes', () => {
  const items = readNote('3. a\n   - [x] b\n   - c\n4. d').map(({ children: _, type: __, ...item }) => item)
  expect(items).toEqual([
    { indent: 1, listStyleType: 'decimal', listStart: 3, listRestartPolite: 3 },
    { indent: 2, listStyleType: 'todo', checked: true },
    { indent: 2, listStyleType: 'todo' },
    { indent: 1, listStyleType: 'decimal', listStart: 4 },
  ])
})

test('what the editor alone can make is written so that it comes back', () => {
  const mention = (value: string) => ({ type: 'mention' as const, value, children: [{ text: '' }] })
  const document = [
    {
      type: 'p' as const,
      children: [{ text: '' }, mention('a'), { text: '' }, mention('b/c'), { text: 'd # x' }],
    },
    { type: 'p' as const, children: [{ text: 'e' }, mention('f'), { text: ' me@x.y www.x.y http://x.y' }] },
    { type: 'p' as const, children: [{ text: ' g ', bold: true, underline: true }, { text: 'h' }] },
  ]
  const markdown = writeMarkdown(document)
  expect(markdown).toBe(
    [
      '#a\u200B#b/c\u200Bd # x',
      'e\u200B#f me<!--quenzo-unlinked-->@x.y www<!--quenzo-unlinked-->.x.y http<!--quenzo-unlinked-->://x.y',
      '&#x20;**<u>g</u>** h',
    ].join('\n\n'),
  )
  expect(writeMarkdown(readNote(markdown))).toBe(markdown)
})

test('only what was changed is written again', () => {
  const document = readNote('- a\n- b\n\nc')
  const first = writeMarkdown(document)
  const [, second] = document
  // An untouched block is never looked at, so what is done to it in secret does not show.
  if (second) second.children = [{ text: 'secret' }]
  expect(writeMarkdown(document)).toBe(first)
  expect(writeMarkdown([...document, paragraph('d')])).toBe(`${first}\n\nd`)
})

test('reads tags as text where elements are switched off', () => {
  expect(readMarkdown('<u>a</u><br />b', { withoutElements: true }).map(({ children }) => children)).toEqual([
    [{ html: true, text: '<u>' }, { text: 'a' }, { html: true, text: '</u>' }, { text: '\nb' }],
  ])
})

test('a pasted piece of a line keeps the blanks around it', () => {
  expect(readPastedMarkdown(' and **more** ')).toEqual([
    { type: 'p', children: [{ text: ' ' }, { text: 'and ' }, { bold: true, text: 'more' }, { text: ' ' }] },
  ])
  expect(readInlineMarkdown('\n## a `b`')).toEqual([
    { text: '\n' },
    { text: 'a ' },
    { code: true, text: 'b' },
  ])
})

test.each([
  '[Bob]: hello\n[Ann]: hi\nbye',
  '[10:30]: called',
  '<!-- x -->',
  'a <!-- x --> b',
  '---\nname: x\n---',
])('pasted text stays in sight: %j', (text) => {
  expect(readPastedMarkdown(text)).toEqual([paragraph(text)])
})

test('of the targets in a pasted text, those of its links stay hidden', () => {
  expect(readPastedMarkdown('[a]\n\n[a]: /x\n[a]: /y\n[b]: /z')).toMatchObject([
    { children: [{ type: 'a', url: '/x' }] },
    { type: 'hidden_block', source: '[a]: /x' },
    paragraph('[a]: /y\n[b]: /z'),
  ])
})

test('a heading that is a task keeps its box, which stands before plain text only', () => {
  const task = { indent: 1, listStyleType: 'todo', checked: true }
  expect(writeMarkdown([{ ...paragraph('a'), ...task, type: 'h2' }])).toBe('- [x] a')
})

test('the editor offers both directions', () => {
  const editor = createSlateEditor({ plugins: MarkdownKit, value: [paragraph('# a')] })
  expect(editor.api.markdown.serialize()).toBe('\\# a')
  expect(editor.api.markdown.deserialize('\\# a')).toEqual([paragraph('# a')])
})
