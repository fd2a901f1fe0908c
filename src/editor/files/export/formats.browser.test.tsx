import { unzipSync } from 'fflate'
import { expect, test } from 'vitest'
import { initTranslations } from '../../../texts/translations.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { parseExportedPage } from '../import/parseExportedPage.ts'
import { parseWordFile } from '../import/parseWordFile.ts'
import { drawNote } from './drawNote.ts'
import { formats } from './formats.ts'
import { NoteTooLong } from './NoteTooLong.ts'

const picture = `data:image/svg+xml;charset=utf-8,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20" fill="red"/></svg>')}`

const noteOf = (markdown: string) => normalizeBlocks(parseNote(markdown))

test('a Word document holds a note with its lists, tables, code and pictures', async () => {
  await initTranslations()
  const text = [
    '# One',
    'a **b** _c_ <u>d</u> `f` <kbd>g</kbd> x<sup>2</sup> [e](https://x.y/z?a=1&b=2)',
    '- f\n  - g\n\n1. h\n2. i\n   1. j',
    'a <span style="color: #FE0000;">b **c** [d](https://x.y/z)</span> <mark><span style="color: #999999;">e</span></mark> <span style="background-color: #FFFF00;">f</span>',
    '> k\n>\n> l #y/z',
    '3. t\n4. u\n\n1) v',
    '- [x] w\n- [ ] x',
    '```\nm\n  n\n```',
    '| o | p |\n| --- | --- |\n| q | r |',
  ].join('\n\n')
  const file = await formats.docx(noteOf(`<toc />\n\n${text}\n\n![s](${picture})\n\n$x^2$ \u0007`))
  const { 'word/media/picture1.png': drawing = [] } = unzipSync(new Uint8Array(await file.arrayBuffer()))
  const { width } = await createImageBitmap(new Blob([new Uint8Array(drawing)]))
  expect(width, 'a drawing is sharp on paper').toBe(80)
  const imported = serializeMarkdown(await parseWordFile(new File([file], 'a.docx')))
  expect(imported.replace('1\\&b', '1&b').startsWith(text), 'and no second table of contents').toBe(true)
  expect(imported).toContain('src="data:image/png;base64,')
  expect(imported).not.toMatch(/^s$/m)
})

test('formulas are formulas in a Word document', async () => {
  const text = [
    'See $x^2=\\frac{9}{4}$ now',
    '$$\n\\sqrt[3]{x}+∑_{i=1}^n{x_i}\\left(\\vec{v}\\right)\n$$',
    '$$\n\\left\\{\\begin{aligned}a&=1\\\\ \\sin b&=2\\end{aligned}\\right.\n$$',
    '$$\n\\left|\\check{x}\\right|=\\left\\|\\acute{y}\\right\\|\n$$',
    '$$\n\\begin{matrix}1&2\\\\ 3&4\\end{matrix}∈ℝ\n$$',
    '$$\n\\overset{c}{\\overbrace{a+b}}\\overset{!}{=}\\underbrace{\\mathbf{E}}\n$$',
  ].join('\n\n')
  const file = await formats.docx(noteOf(text))
  expect(serializeMarkdown(await parseWordFile(new File([file], 'a.docx')))).toBe(text)
})

test('exported files have suggested words, and no remarks, comments and removed words', async () => {
  const suggested = (text: string, type: 'insert' | 'remove') => ({
    text,
    suggestion: true,
    suggestion_secret: { id: 'secret', type, userId: 'secret', createdAt: 0 },
  })
  const children = [
    { text: 'a', comment: true, comment_secret: true },
    suggested('secret', 'remove'),
    suggested('b', 'insert'),
  ]
  const note = noteOf('---\nsecret: a\n---\n\nb<!-- secret --> c\n\n<!-- secret -->\n\n[d]: https://x.y/z')
  const page = await (await formats.html([...note, { type: 'p', children }])).text()
  expect(page).not.toContain('secret')
  expect(serializeMarkdown(await parseExportedPage(new File([page], 'a.html')))).toBe(
    'b c\n\n<!---->\n\n[d]: https://x.y/z\n\nab',
  )
  const word = await formats.docx([{ type: 'p', children }])
  expect(serializeMarkdown(await parseWordFile(new File([word], 'a.docx')))).toBe('ab')
})

test('a Word document has the sizes, colours and merged cells of a table', async () => {
  const layout = {
    columns: [200, 100],
    margin: 40,
    rows: [0, 80],
    cells: [{ rows: 2, background: '#FE0000', open: ['left'], at: [[0, 0]] }],
  }
  const table = `<!-- layout ${JSON.stringify(layout)} -->\n\n| a | b |\n| --- | --- |\n|  | c |`
  const file = await formats.docx(noteOf(table))
  const { 'word/document.xml': xml } = unzipSync(new Uint8Array(await file.arrayBuffer()))
  const text = new TextDecoder().decode(xml)
  for (const part of [
    '<w:tblInd w:w="600" w:type="dxa"/>',
    '<w:gridCol w:w="3000"/><w:gridCol w:w="1500"/>',
    '<w:trHeight w:val="1200" w:hRule="atLeast"/>',
    '<w:vMerge w:val="restart"/><w:tcBorders><w:left w:val="nil"/></w:tcBorders>',
    'w:fill="FE0000"',
  ]) {
    expect(text).toContain(part)
  }
})

test('in place of a picture that its site lets nobody read, a document has its address', async () => {
  const address = 'https://pictures.invalid/lake.png'
  const file = await formats.docx(noteOf(`![Lake](${address})`))
  expect(serializeMarkdown(await parseWordFile(new File([file], 'a.docx')))).toContain(address)
})

test('a long note is drawn light, on one page', async () => {
  document.documentElement.classList.add('dark')
  const wide = `|${' a |'.repeat(12)}\n|${' - |'.repeat(12)}`
  const note = noteOf(`${wide}\n\n![](${picture})\n\n${'Line\n\n'.repeat(2500)}`)
  const { canvas, width, height } = await drawNote(note)
  expect(width).toBeGreaterThan(12 * 120)
  expect(height).toBeGreaterThan(65_535)
  expect(Math.max(canvas.width, canvas.height)).toBeLessThanOrEqual(65_535)
  const pixels = canvas.getContext('2d')?.getImageData(0, 0, 500, 300).data ?? []
  expect([...pixels.slice(0, 3)]).toEqual([255, 255, 255])
  expect(pixels.some((_, at) => at % 4 === 0 && pixels[at] === 255 && pixels[at + 1] === 0)).toBe(true)

  const [, unit = 0] = /UserUnit ([\d.]+)/.exec(await (await formats.pdf(note)).slice(0, 1000).text()) ?? []
  expect(Number(unit)).toBeCloseTo(height / 14_400, 2)
})

test('a note whose letters would be unreadable in a picture is not drawn', async () => {
  await expect(drawNote(noteOf('Line\n\n'.repeat(6000)))).rejects.toThrow(NoteTooLong)
})
