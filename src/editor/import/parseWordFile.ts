import mammoth from 'mammoth'
import { replaceOutsideCode } from '../../markdown/text/outsideCode.ts'
import type { EditorDocument } from '../document/document.ts'
import { htmlToMarkdown } from '../markdown/html/htmlToMarkdown.ts'
import { parseNote } from '../markdown/parseNote.ts'
import { bookmarkItemNumbers, numberLists } from './wordItemNumbers.ts'

/** What the reader leaves out by default. The names of styles are those of Word, and of the documents exported here. */
const styleMap = [
  'u => u',
  'highlight => mark',
  "p[style-name='Quote'] => blockquote > p:fresh",
  "p[style-name='Code'] => pre:separator('\\n')",
]

/** The text of a Word document, with its pictures as data. */
export async function parseWordFile(file: File): Promise<EditorDocument> {
  const { buffer: arrayBuffer } = bookmarkItemNumbers(new Uint8Array(await file.arrayBuffer()))
  const { value } = await mammoth.convertToHtml({ arrayBuffer }, { styleMap })
  const { body } = new DOMParser().parseFromString(value.replaceAll('\u00A0', ' '), 'text/html')
  numberLists(body)
  // Links to places in the document lead nowhere in a note.
  for (const link of body.querySelectorAll('a[href^="#"]')) link.removeAttribute('href')
  const markdown = htmlToMarkdown(body.innerHTML, { marks: {}, hasElementMarks: true })
  return parseNote(replaceOutsideCode(markdown, /^[☐☑☒] /gm, ([box]) => (box === '☐ ' ? '- [ ] ' : '- [x] ')))
}
