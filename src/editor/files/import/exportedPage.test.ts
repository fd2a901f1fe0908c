import { expect, test } from 'vitest'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { corpus } from '../../markdown/roundTrip/corpus.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { renderDocument } from '../static/renderDocument.ts'
import { parseExportedPage } from './parseExportedPage.ts'

const withoutIds = (markdown: string) => markdown.replace(/ id="[^"]*"/g, '')

const imported = async (html: string) =>
  serializeMarkdown(await parseExportedPage(new File([html], 'a.html')))

test.each(corpus)('an exported page brings back %s', async (_, written) => {
  const note = normalizeBlocks(parseNote(written))
  expect(withoutIds(await imported(await renderDocument(note)))).toBe(withoutIds(serializeMarkdown(note)))
})

test('other pages bring nothing, and hostile ones run nothing', async () => {
  expect(await imported('<h1>News</h1>')).toBe('')
  const hostile = `<img src="x" onerror="throw new Error('ran')"><div data-slate-editor>
    <p data-node='{"type":"p","children":[{"type":"evil"}],"indent":{}}'><span data-slate-leaf>text</span></p>
    <p data-node='{"type":"script"}'><span data-slate-leaf>alert(1)</span></p></div>`
  expect(await imported(hostile)).toBe('text')
})
