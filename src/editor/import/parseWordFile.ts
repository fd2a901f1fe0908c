import mammoth from 'mammoth'
import type { EditorDocument } from '../document/document.ts'
import { htmlToMarkdown } from '../markdown/html/htmlToMarkdown.ts'
import { parseNote } from '../markdown/parseNote.ts'

/** By default, underlines and quotes are left out. */
const styleMap = ['u => u', "p[style-name='Quote'] => blockquote > p:fresh"]

/** The text of a Word document, with its pictures as data. */
export async function parseWordFile(file: File): Promise<EditorDocument> {
  const { value } = await mammoth.convertToHtml({ arrayBuffer: await file.arrayBuffer() }, { styleMap })
  return parseNote(htmlToMarkdown(value, { marks: {}, hasElementMarks: true }))
}
