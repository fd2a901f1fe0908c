import { strToU8, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { parseWordFile } from './parseWordFile.ts'

const declarations =
  'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships"'
const relationships = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'

const paragraph = (...runs: string[]) => `<w:p>${runs.map((run) => `<w:r>${run}</w:r>`).join('')}</w:p>`
const text = (words: string) => `<w:t xml:space="preserve">${words}</w:t>`

/** A document as word processors write it. */
const wordFile = (body: string, footnotes = '', styles = '') =>
  new File(
    [
      zipSync({
        '[Content_Types].xml': strToU8(
          '<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="xml" ContentType="application/xml"/></Types>',
        ),
        'word/document.xml': strToU8(`<w:document ${declarations}><w:body>${body}</w:body></w:document>`),
        'word/_rels/document.xml.rels': strToU8(
          `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" Type="${relationships}/footnotes" Target="footnotes.xml"/></Relationships>`,
        ),
        'word/styles.xml': strToU8(`<w:styles ${declarations}>${styles}</w:styles>`),
        'word/footnotes.xml': strToU8(`<w:footnotes ${declarations}>${footnotes}</w:footnotes>`),
      }),
    ],
    'a.docx',
  )

test('the footnotes of a Word document stay footnotes', async () => {
  const file = wordFile(
    paragraph(text('Rowed'), '<w:footnoteReference w:id="1"/>', text(' home')) +
      paragraph(text('Slept'), '<w:footnoteReference w:id="2"/>'),
    `<w:footnote w:id="1">${paragraph('<w:footnoteRef/>', text(' In 1968.'))}${paragraph(text('Twice.'))}</w:footnote>
    <w:footnote w:id="2">${paragraph('<w:footnoteRef/>', text(' Late.'))}</w:footnote>`,
  )
  expect(serializeMarkdown(await parseWordFile(file))).toBe(
    'Rowed[^1] home\n\nSlept[^2]\n\n[^1]: In 1968.\n\n    Twice.\n\n[^2]: Late.',
  )
})

test.each([
  ['Title', '# a'],
  ['Quote', '> a'],
  ['Intense Quote', '> a'],
  ['Quotations', '> a'],
])('a paragraph in the style "%s" of a Word document becomes %j', async (name, markdown) => {
  const file = wordFile(
    `<w:p><w:pPr><w:pStyle w:val="x"/></w:pPr><w:r>${text('a')}</w:r></w:p>`,
    '',
    `<w:style w:type="paragraph" w:styleId="x"><w:name w:val="${name}"/></w:style>`,
  )
  expect(serializeMarkdown(await parseWordFile(file))).toBe(markdown)
})

test('a line that leads to another place in a Word document stays, and its table of contents goes', async () => {
  const link = (words: string, style = '') =>
    `<w:p><w:pPr>${style}</w:pPr><w:hyperlink w:anchor="b"><w:r>${text(words)}</w:r></w:hyperlink></w:p>`
  const file = wordFile(
    link('Annex B 3', '<w:pStyle w:val="x"/>') + link('See Annex B'),
    '',
    '<w:style w:type="paragraph" w:styleId="x"><w:name w:val="toc 1"/></w:style>',
  )
  expect(serializeMarkdown(await parseWordFile(file))).toBe('See Annex B')
})
