import type { EditorDocument } from '../../document/document.ts'
import { drawNote } from './drawNote.ts'
import { encode } from './encode.ts'
import { exportedPage } from './exportedPage.ts'
import { pdfFile } from './pdfFile.ts'
import { wordFile } from './word/wordFile.ts'

/** Each makes a file of a note. */
export const formats = {
  html: async (note: EditorDocument) =>
    new Blob([await exportedPage(note)], { type: 'text/html;charset=utf-8' }),
  pdf: async (note: EditorDocument) => pdfFile(await drawNote(note)),
  png: async (note: EditorDocument) => encode((await drawNote(note)).canvas, 'image/png'),
  docx: wordFile,
}
