import { strToU8, zipSync } from 'fflate'
import katex from 'katex'
import { expect, test } from 'vitest'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { parseWordFile } from './parseWordFile.ts'

const declarations =
  'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships" xmlns:m="http://schemas.openxmlformats.org/officeDocument/2006/math"'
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
    `<w:p><w:pPr><w:pStyle w:val="h"/></w:pPr><w:r>${text('Contents')}</w:r></w:p>${link('Annex B 3', '<w:pStyle w:val="x"/>')}${link('See Annex B')}`,
    '',
    '<w:style w:type="paragraph" w:styleId="h"><w:name w:val="TOC Heading"/></w:style><w:style w:type="paragraph" w:styleId="x"><w:name w:val="toc 1"/></w:style>',
  )
  expect(serializeMarkdown(await parseWordFile(file))).toBe('See Annex B')
})

test('the formulas of a Word document become formulas', async () => {
  const [run, e] = [
    (words: string) => `<m:r><m:t>${words}</m:t></m:r>`,
    (part: string) => `<m:e>${part}</m:e>`,
  ]
  const power = `<m:sSup>${e(run('x'))}<m:sup>${run('2')}</m:sup></m:sSup>`
  const fraction = `<m:f><m:num>${run('9')}</m:num><m:den>${run('4')}</m:den></m:f>`
  const root = `<m:rad><m:radPr><m:degHide m:val="1"/></m:radPr><m:deg/>${e(fraction)}</m:rad>`
  const lines = `<m:d><m:dPr><m:begChr m:val="{"/><m:endChr m:val=""/></m:dPr>${e(`<m:eqArr>${e(run('sin x'))}${e(run('0'))}</m:eqArr>`)}</m:d>`
  const formula = (parts: string) => `<m:oMath>${parts}</m:oMath>`
  const file = wordFile(
    `<w:p><w:r>${text('Solve ')}</w:r>${formula(power + run('=') + fraction)}<w:r>${text(' for x.')}</w:r></w:p>` +
      `<w:p><m:oMathPara>${formula(run('x=') + root + lines)}</m:oMathPara></w:p>`,
  )
  expect(serializeMarkdown(await parseWordFile(file))).toBe(
    'Solve $x^2=\\frac{9}{4}$ for x.\n\n$$\nx=\\sqrt{\\frac{9}{4}}\\left\\{\\begin{aligned}\\sin x\\\\ 0\\end{aligned}\\right.\n$$',
  )
})

test.each([
  ['\u033F', '\\overline{\\overline{xy}}'],
  ['\u030A', '\\mathring{xy}'],
  ['\u20D6', '\\overleftarrow{xy}'],
  ['\u0331', '{xy}'],
])('letters of a Word document below the accent %j are typeset', async (accent, formula) => {
  const letters = `<m:acc><m:accPr><m:chr m:val="${accent}"/></m:accPr><m:e><m:r><m:t>xy</m:t></m:r></m:e></m:acc>`
  const blocks = await parseWordFile(wordFile(`<w:p><m:oMath>${letters}</m:oMath></w:p>`))
  expect(serializeMarkdown(blocks)).toContain(formula)
  expect(() => katex.renderToString(formula)).not.toThrow()
})
