import mammoth from 'mammoth'
import { replaceOutsideCode } from '../../../markdown/text/outsideCode.ts'
import type { EditorDocument } from '../../document/document.ts'
import { htmlToMarkdown } from '../../markdown/html/htmlToMarkdown.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { bookmarkItemNumbers, numberLists } from './wordItemNumbers.ts'

/** What the reader leaves out by default. The names of styles are those of Word, and of the documents exported here. */
const styleMap = [
  'u => u',
  'highlight => mark',
  "p[style-name='Quote'] => blockquote > p:fresh",
  "p[style-name='Code'] => pre:separator('\\n')",
  "p[style-name='caption'] => p.caption:fresh",
  "r[style-name='Inline Code'] => code",
  "r[style-name='Key'] => kbd",
]

/** The text of a Word document, with its pictures as data. */
export async function parseWordFile(file: File): Promise<EditorDocument> {
  const { buffer: arrayBuffer } = bookmarkItemNumbers(new Uint8Array(await file.arrayBuffer()))
  const { value } = await mammoth.convertToHtml({ arrayBuffer }, { styleMap })
  const { body } = new DOMParser().parseFromString(value.replaceAll('\u00A0', ' '), 'text/html')
  numberLists(body)
  removeRepeated(body)
  const markdown = htmlToMarkdown(body.innerHTML, { marks: {}, hasElementMarks: true })
  return parseNote(replaceOutsideCode(markdown, /^[☐☑☒] /gm, ([box]) => (box === '☐ ' ? '- [ ] ' : '- [x] ')))
}

/** Removes captions that a picture has as its description too, tables of contents, and links inside the document. */
function removeRepeated(page: ParentNode) {
  let picture = ''
  for (const element of page.querySelectorAll('img, p.caption')) {
    if (element instanceof HTMLImageElement) picture = element.alt
    else if (element.textContent === picture) element.remove()
  }
  for (const link of page.querySelectorAll('a[href^="#"]')) {
    const isEntry =
      link.parentElement?.localName === 'p' && link.parentElement.textContent === link.textContent
    if (isEntry) link.parentElement.remove()
    else link.removeAttribute('href')
  }
}
