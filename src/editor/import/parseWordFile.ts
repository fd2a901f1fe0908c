import mammoth from 'mammoth'
import type { EditorDocument } from '../document/document.ts'
import { htmlToMarkdown } from '../markdown/html/htmlToMarkdown.ts'
import { parseNote } from '../markdown/parseNote.ts'

/** What the reader leaves out by default. The names of styles are those of Word, and of the documents exported here. */
const styleMap = [
  'u => u',
  'highlight => mark',
  "p[style-name='Quote'] => blockquote > p:fresh",
  "p[style-name='Code'] => pre:separator('\\n')",
]

/** The text of a Word document, with its pictures as data. */
export async function parseWordFile(file: File): Promise<EditorDocument> {
  const { value } = await mammoth.convertToHtml({ arrayBuffer: await file.arrayBuffer() }, { styleMap })
  // Links to places in the document lead nowhere in a note.
  const html = value.replaceAll('\u00A0', ' ').replace(/<a href="#[^"]*"/g, '<a')
  return parseNote(htmlToMarkdown(html, { marks: {}, hasElementMarks: true }))
}
