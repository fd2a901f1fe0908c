import { NodeApi } from 'platejs'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { MarkdownRender } from '../../../markdown/MarkdownRender.tsx'
import { ThemeProvider } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { createNoteEditor } from '../../createNoteEditor.ts'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { openEditor } from '../../testEditor.tsx'
import { takeCaret } from '../../testNote.ts'
import { focusBlockSelection } from '../../tools/blocks/focusBlockSelection.ts'

/** Copies the same content in several formats, as other programs do. */
async function copy(forms: Record<string, string>) {
  document.addEventListener(
    'copy',
    (event) => {
      event.preventDefault()
      event.stopImmediatePropagation()
      for (const [type, data] of Object.entries(forms)) event.clipboardData?.setData(type, data)
    },
    { capture: true, once: true },
  )
  await userEvent.copy()
}

test.each([
  [
    'a web page',
    {
      'text/plain': 'Ferry\nLeaves at 8, brings {name}',
      'text/html':
        '<article><h2>Ferry</h2><p>Leaves at <b>8</b>, brings {name}</p><ul><li>one<ul><li>two</li></ul></li></ul></article>',
    },
    '## Ferry\n\nLeaves at **8**, brings \\{name}\n\n- one\n  - two',
  ],
  [
    'coloured text, without its black',
    {
      'text/plain': 'ink red',
      'text/html': '<span style="color: #000000">ink</span> <span style="color: red">red</span>',
    },
    'ink <span style="color: red;">red</span>',
  ],
  [
    'words of a page, without its looks',
    {
      'text/plain': 'big link marked',
      'text/html':
        '<span style="font-family: Arial; font-size: 20px; color: rgb(31, 35, 40); background-color: rgb(255, 255, 255)">big </span><a href="https://a.b" style="color: rgb(9, 105, 218)">link</a> <span style="background-color: yellow; color: #eee">marked</span>',
    },
    'big [link](https://a.b) <span style="background-color: yellow;">marked</span>',
  ],
  [
    'a spreadsheet',
    {
      'text/plain': 'Item\tPrice\nTent\t180',
      'text/html': '<table><tr><td>Item</td><td>Price</td></tr><tr><td>Tent</td><td>180</td></tr></table>',
    },
    '| Item | Price |\n| --- | --- |\n| Tent | 180 |',
  ],
  [
    'a spreadsheet with a style sheet',
    {
      'text/plain': 'Item\tPrice\nTent\t180',
      'text/html':
        '<style><!-- td {font-weight: 400} .xl65 {font-weight: 700} --></style><table><tr><td class=xl65>Item</td><td class=xl65>Price</td></tr><tr><td>Tent</td><td class=xl65>180</td></tr></table>',
    },
    '| Item | Price |\n| --- | --- |\n| Tent | **180** |',
  ],
  [
    'a line of Word with a formula, which is a picture on the disk',
    {
      'text/plain': 'So  holds.',
      'text/html':
        '<p class=MsoNormal>So <![if !msEquation]><img width=57 height=19 src="file:///C:/Users/me/clip_image002.png"><![endif]> holds.</p>',
    },
    'So holds.',
  ],
  [
    'a line of a mail, whose emoji are pictures',
    {
      'text/plain': 'Thanks  see you',
      'text/html':
        'Thanks <img src="https://x.y/1.png" alt="👍🏽"> see <img src="https://x.y/2.png" alt=":wave:"> you',
    },
    'Thanks 👍🏽 see 👋 you',
  ],
  [
    'a gallery, whose pictures are links',
    { 'text/plain': '', 'text/html': '<a href="https://x.y/"><img src="https://x.y/1.png"></a>' },
    '[<img src="https://x.y/1.png" width="72%" />](https://x.y/)',
  ],
  [
    'a short list that begins later',
    { 'text/plain': '14. x\n15. y', 'text/html': '<ol start="14"><li>x</li><li>y</li></ol>' },
    '14. x\n15. y',
  ],
  [
    'a list of a word processor',
    {
      'text/plain': '·\tone\no\ttwo',
      'text/html': `<style><!-- p.MsoNormal {margin: 0} --></style>${[1, 2].map((level) => `<p class=MsoNormal style='mso-list:l0 level${level} lfo1'><span style='mso-list:Ignore'>·&nbsp;</span>${'item '.repeat(130)}</p>`).join('')}`,
    },
    `- ${'item '.repeat(130).trim()}\n  - ${'item '.repeat(130).trim()}`,
  ],
  [
    'a code editor',
    {
      'text/plain': 'if (a) {\n  b()\n}',
      'text/html': '<div style="white-space: pre"><div>if (a) {</div><div>  b()</div><div>}</div></div>',
      'vscode-editor-data': '{"mode":"typescript"}',
    },
    '```typescript\nif (a) {\n  b()\n}\n```',
  ],
  [
    'a code editor that does not name the language',
    {
      'text/plain': 'if (a) {\n  b()\n}',
      'text/html':
        '<div style="font-family: Menlo, monospace; white-space: pre"><div>if (a) {</div><div>  b()</div><div>}</div></div>',
    },
    '```\nif (a) {\n  b()\n}\n```',
  ],
  [
    'a page with code',
    {
      'text/plain': 'if (a) {\n  b()\n}',
      'text/html': '<pre><span>if</span> (a) {<br>  b()<br>}</pre>',
    },
    '```\nif (a) {\n  b()\n}\n```',
  ],
  [
    'a mail',
    { 'text/plain': 'Hello\nworld', 'text/html': 'Hello<div>wo<b>rl</b>d</div><div>again</div>' },
    'Hello\n\nwo**rl**d\n\nagain',
  ],
  [
    'a list of terms',
    { 'text/plain': 'Tent\nSleeps two', 'text/html': '<dl><dt>Tent</dt><dd>Sleeps two</dd></dl>' },
    'Tent\n\nSleeps two',
  ],
  [
    'a formula',
    {
      'text/plain': 'is x2 here',
      'text/html':
        '<p>is <span class="katex"><math><msup><mi>x</mi><mn>2</mn></msup><annotation encoding="application/x-tex">x^2</annotation></math><span aria-hidden="true">x2</span></span> here</p>',
    },
    'is $x^2$ here',
  ],
  [
    'a list of tasks',
    {
      'text/plain': 'book',
      'text/html': '<ul><li><input type="checkbox" checked disabled> book</li></ul>',
    },
    '- [x] book',
  ],
  [
    'a word processor',
    {
      'text/plain': 'Ferry at 8',
      'text/html':
        '<html><head><style><!-- p.MsoNormal {margin: 0} span.strong {font-weight: 700} --></style></head><body><p class="MsoNormal" style="mso-pagination: none">Ferry at <span class="strong">8</span></p></body></html>',
    },
    'Ferry at **8**',
  ],
  ['plain text', { 'text/plain': 'One *two*\n\n- three\n- four' }, 'One _two_\n\n- three\n- four'],
  ['an address', { 'text/plain': 'https://example.com/a' }, 'https://example.com/a'],
])('pastes from %s', async (_, forms, markdown) => {
  const editor = await openEditor()
  await copy(forms)
  await userEvent.paste()
  expect(editor.markdown()).toBe(markdown)
  await editor.type('{Control>}z{/Control}')
  expect(editor.markdown()).toBe('')
})

test.each([
  ['a page', { 'text/plain': '*deep*', 'text/html': `${'<blockquote>'.repeat(3000)}<i>deep</i>` }, '*deep*'],
  ['a text', { 'text/plain': `${'> '.repeat(3000)}deep` }, `${'> '.repeat(3000)}deep`],
])('%s of 3,000 nested quotes comes in as plain text', async (_, forms, text) => {
  const { editor } = await openEditor()
  await copy(forms)
  await userEvent.paste()
  expect(editor.api.string([])).toBe(text)
  expect(editor.children).toHaveLength(1)
})

test('a picture in the style of copied text does not hold up pasting', async () => {
  const editor = await openEditor()
  // Its letters also name a font of code.
  const picture = `url(&quot;data:image/png;base64,${'mono'.repeat(250_000)}&quot;)`
  const clipboardData = new DataTransfer()
  clipboardData.setData(
    'text/html',
    `<p style="background-image: ${picture}; white-space: pre-wrap">so <b>quick</b></p>`,
  )
  const begin = performance.now()
  const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
  editor.surface.element().dispatchEvent(paste)
  expect(performance.now() - begin).toBeLessThan(1000)
  expect(editor.markdown()).toBe('so **quick**')
})

test('a code block pastes the plain text line by line', async () => {
  const editor = await openEditor()
  await editor.type('```')
  await copy({ 'text/plain': '# a\r\n  *b*', 'text/html': '<h1>a</h1><blockquote>b</blockquote>' })
  await userEvent.paste()
  expect(editor.markdown()).toBe('```\n# a\n  *b*\n```')
})

const passage = `# Trip

See **the** [plan](https://example.com/a) #travel/lake <mark>now</mark> <span style="color: red;">red</span> <span style="background-color: rgb(34, 34, 34);">dark</span> $x^2$

<img src="/api/file/lake.png" alt="The lake" width="72%" />

- [x] tent
- [ ] ropes

3. one
4. two

| a | b |
| --- | --- |
| c | d |

\`\`\`
if (a) {
  b()
}
\`\`\``

test('a passage that is copied from a note comes into another one as it was', async () => {
  const { editor, ...page } = await openEditor('', {}, (editor) => (
    <ThemeProvider>
      <MarkdownRender content={passage} />
      {editor}
    </ThemeProvider>
  ))
  const note = page.container.querySelector('.content')
  await expect.poll(() => note?.querySelector('.formula .katex')).toBeTruthy()
  await expect.poll(() => note?.querySelector('.code-text')).toBeTruthy()
  if (note) window.getSelection()?.selectAllChildren(note)
  await userEvent.copy()
  editor.tf.focus({ edge: 'end' })
  await userEvent.paste()
  expect(page.markdown()).toBe(passage)
})

test.each(['', '## Log', '- Log'])('Ctrl+Shift+V behind %j pastes the lines as they are', async (note) => {
  const text = 'host:\n  - __name__\n\n\t# done'
  const { editor, ...page } = await openEditor(note)
  editor.tf.select(editor.api.end([]))
  await copy({ 'text/plain': text })
  await userEvent.keyboard('{Control>}{Shift>}v{/Shift}{/Control}')
  const textOf = ({ children }: Pick<typeof editor, 'children'>) =>
    children
      .map((block) => NodeApi.string(block))
      .join('\n\n')
      .trimEnd()
  expect(textOf(editor)).toMatch(new RegExp(`${text}$`))
  expect(textOf(createNoteEditor(page.markdown()))).toBe(textOf(editor))
})

test.each([
  ['words', { 'text/html': '<b>bold</b>' }, '**bold**'],
  ['a page', { 'text/html': '<h2>a</h2><p><b>bold</b></p>' }, '## a\n\n**bold**'],
])('typing behind %s goes on as before', async (_, forms, markdown) => {
  const editor = await openEditor()
  await copy(forms)
  await userEvent.paste()
  await editor.type(' more{Enter}and more')
  expect(editor.markdown()).toBe(`${markdown} more\n\nand more`)
})

test.each(['new', 'https://example.com'])('%s pasted on a tag goes behind it', async (text) => {
  const { editor, ...page } = await openEditor('a #idea b')
  await copy({ 'text/plain': text })
  editor.tf.select([0, 1])
  await userEvent.paste()
  expect(page.markdown()).toMatch(new RegExp(`^a #idea.*${text}.* b$`))
})

test.each([
  ['a page', { 'text/html': '<h2>a</h2><math><annotation encoding="application/x-tex">x^2' }],
  ['a text', { 'text/plain': '## a\n\n$x^2$' }],
])('typing goes on behind a formula at the end of %s', async (_, forms) => {
  const editor = await openEditor()
  await copy(forms)
  await userEvent.paste()
  await editor.type(' more')
  expect(editor.markdown()).toBe('## a\n\n$x^2$ more')
})

test('an address pasted on selected text makes it a link', async () => {
  const editor = await openEditor()
  await editor.type('see docs{Shift>}{ArrowLeft>4/}{/Shift}')
  await copy({ 'text/plain': 'https://example.com' })
  await userEvent.paste()
  expect(editor.markdown()).toBe('see [docs](https://example.com)')
})

test.each([
  ['text', ''],
  ['code', '```'],
])(
  'an image pasted into %s goes to the composer, but not the image of copied table cells',
  async (_, keys) => {
    const onPasteFiles = vi.fn()
    const editor = await openEditor('', { onPasteFiles })
    await editor.type(`${keys}a`)
    const paste = (html: string) => {
      const clipboardData = new DataTransfer()
      clipboardData.items.add(new File(['x'], 'shot.png', { type: 'image/png' }))
      if (html) clipboardData.setData('text/html', html)
      editor.surface
        .element()
        .dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    }
    paste('<table><tr><td>1</td></tr></table>')
    expect(onPasteFiles).not.toHaveBeenCalled()
    paste('<img src="shot.png">')
    expect(onPasteFiles).toHaveBeenCalledWith([expect.objectContaining({ name: 'shot.png' })])
  },
)

test('while a block is selected, pictures and lists are pasted behind it as they are anywhere', async () => {
  const onPasteFiles = vi.fn()
  const { editor, markdown } = await openEditor('one\n\ntwo', { onPasteFiles })
  const selectFirst = () => {
    selectBlocks(editor, [String(editor.children[0]?.id)])
    focusBlockSelection(editor)
  }
  selectFirst()
  await copy({ 'text/plain': 'pack', 'text/html': '<ul><li><input type="checkbox" checked>pack</li></ul>' })
  await userEvent.paste()
  await userEvent.keyboard('ed')
  expect(markdown()).toBe('one\n\n- [x] packed\n\ntwo')
  selectFirst()
  const clipboardData = new DataTransfer()
  clipboardData.items.add(new File(['x'], 'shot.png', { type: 'image/png' }))
  document.activeElement?.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  expect(onPasteFiles).toHaveBeenCalledOnce()
})

const callout = (...lines: string[]) => `<callout icon="💡">\n\n${lines.join('\n\n')}\n\n</callout>`

test.each([
  ['a word of a callout', callout('one ‸two‸ three'), 'end: two'],
  ['some lines of a callout', callout('‸one', 'two‸', 'three'), 'end: one\n\ntwo'],
  ['a whole callout', callout('‸one', 'two‸'), `end:\n\n${callout('one', 'two')}`],
  ['a word of a cell', '| one ‸two‸ |\n| --- |\n| three |', 'end: two'],
  [
    'several cells',
    '| o‸ne | two |\n| --- | --- |\n| three | fo‸ur |',
    'end:\n\n| one | two |\n| --- | --- |\n| three | four |',
  ],
  [
    'cells of a column',
    '| one | t‸wo |\n| --- | --- |\n| three | fo‸ur |',
    'end:\n\n| two |\n| --- |\n| four |',
  ],
  ['a line up to a heading', '‸one\n\n## ‸two', 'end: one'],
  ['a line up to a list item in a callout', callout('‸one', '- ‸two'), 'end: one'],
])('copies %s, and what is around it only if all of that is selected', async (_, note, pasted) => {
  const { editor, type, markdown } = await openEditor(`${note}\n\nend:`)
  await type(' ')
  const [anchor, focus] = [takeCaret(editor), takeCaret(editor)]
  if (!anchor || !focus) throw new Error('Nothing to select')
  editor.tf.select({ anchor, focus })
  await userEvent.copy()
  editor.tf.select(editor.api.end([]))
  await userEvent.paste()
  expect(markdown().replace(/^.*end:/s, 'end:')).toBe(pasted)
})
