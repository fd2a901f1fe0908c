import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { htmlForPrograms } from '../../../markdown/htmlForPrograms.ts'
import { MarkdownRender } from '../../../markdown/MarkdownRender.tsx'
import { loadMathPlugins } from '../../../markdown/math/loadMathPlugins.ts'
import { ThemeProvider } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { isBlock } from '../../document/nodeKinds.ts'
import { plainText } from '../../document/plainText.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { openEditor } from '../../testEditor.tsx'
import { openNote, storedNote } from '../../testNote.ts'
import { writeClipboard } from './clipboardKits.ts'

/** What other programs read, without the mark around it and directions. */
const readable = (html: string) =>
  html.replace(/^<(\w+) data-note-passage="">(.*)<\/\1>$/s, '$2').replace(/ dir="\w+"/g, '')

test.each([
  ['some **bold** text', 'some <strong>bold</strong> text', 'some bold text'],
  [
    '- one\n  - two\n- three',
    '<ul><li>one\n<ul><li>two</li></ul></li><li>three</li></ul>',
    'one\ntwo\nthree',
  ],
  ['<!-- layout {"align":"center"} -->\n\na\n\n## b', '<p>a</p><h2>b</h2>', 'a\nb'],
  ['a[^1]\n\n[^1]: b', '<p>a<sup>1</sup></p><section><ol><li><p>b </p></li></ol></section>', 'a[^1]\nb'],
  [
    'on <date value="2026-02-03" />, #a',
    'on <time>February 3, 2026</time>, <span data-tag="">#a</span>',
    'on 2026-02-03, #a',
  ],
  [
    '<column_group>\n<column>\n\na\n\n</column>\n<column>\n\nb\n\n</column>\n</column_group>',
    '<div><div><p>a</p></div><div><p>b</p></div></div>',
    'a\nb',
  ],
  [
    '$\\{a\\,b\\}$',
    '<span role="img" aria-label="\\{a\\,b\\}" class="formula">\\{a\\,b\\}</span>',
    '\\{a\\,b\\}',
  ],
])('%s is copied as HTML and as plain text', async (markdown, html, text) => {
  await Promise.all([openEditor(), loadMathPlugins()])
  expect(readable(htmlForPrograms(markdown))).toBe(html)
  expect(plainText(parseNote(markdown))).toBe(text)
})

test.each([
  ['another note', 'x‸y[^1]\n\nz\n\n[^1]: c', 'xa[^2]y[^1]\n\nz\n\n[^1]: c\n\n[^2]: b'],
  ['an empty line', '‸\n\nz', 'a[^1]\n\nz\n\n[^1]: b'],
  ['a cell', '| x‸ |\n| --- |', '| xa[^1] |\n| --- |\n\n[^1]: b'],
  ['code', '```\nx‸\n```\n\nz[^1]\n\n[^1]: c', '```\nxa[^1]\n```\n\nz[^1]\n\n[^1]: c'],
  ['its own note', 'x‸\n\na[^1]\n\n[^1]: b', 'xa[^1]\n\na[^1]\n\n[^1]: b'],
])('a sentence is copied with its footnote into %s', (_, note, result) => {
  const source = openNote('‸a[^1]‸\n\n[^1]: b')
  const editor = openNote(note)
  const data = new DataTransfer()
  writeClipboard(source, data, source.children.slice(0, 1).filter(isBlock))
  editor.tf.insertData(data)
  expect(storedNote(editor)).toBe(result)
})

const nextCopy = () =>
  new Promise<DataTransfer | null>((resolve) =>
    document.addEventListener('copy', ({ clipboardData }) => resolve(clipboardData), { once: true }),
  )

test('mails get the pictures of a note, which only its author can open by their address', async () => {
  const { editor, container, type } = await openEditor(
    '![Lake](/image-fallback.svg)\n\n![Sea](/image-fallback.svg?share=a)\n\nend',
  )
  const areLoaded = () => [...container.querySelectorAll('img')].every(({ naturalWidth }) => naturalWidth > 0)
  await expect.poll(areLoaded).toBe(true)
  const copied = nextCopy().then((data) => data?.getData('text/html'))
  editor.tf.select([])
  await type('{Control>}c{/Control}')
  expect(await copied).toContain('<img alt="Lake" src="data:image/jpeg;base64,')
  // The address of a shared picture ends with the share, and lets whoever has it in.
  expect(await copied).not.toContain('share=a')
})

test('a table with several pages and a mind map that is drawn are copied whole', async () => {
  const rows = Array.from({ length: 25 }, (_, row) => `| row ${row + 1} |`).join('\n')
  const note = `| a |\n| --- |\n${rows}\n\n\`\`\`mindmap\n# Plan\n\`\`\``
  const { container } = await render(
    <ThemeProvider>
      <MarkdownRender content={note} />
    </ThemeProvider>,
  )
  await expect.poll(() => container.querySelector('.mind-map g')).toBeTruthy()
  window.getSelection()?.selectAllChildren(container)
  const copied = nextCopy().then((data) => [data?.getData('text/html'), data?.getData('text/plain')])
  await userEvent.copy()
  const [html, text] = await copied
  expect(text).toContain('row 25')
  expect(text, 'the number of the page').not.toContain('1 / 3')
  for (const form of [html, htmlForPrograms(note)]) {
    expect(form).toContain('row 25')
    expect(form).toMatch(/<pre><code[^>]*># Plan/)
  }
})
