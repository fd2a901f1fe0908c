import { prepareMarkdownForEditor } from '../../feed/markdownText/unlinkedAutolinks.ts'
import type { EditorDocument } from '../document.ts'
import { convertHashtagText } from './convertHashtagText.ts'
import { normalizeEditorValue } from './normalizeEditorValue.ts'
import { cutMarkdown } from './read/cutMarkdown.ts'
import { readMarkdown } from './read/readMarkdown.ts'
import { parseSafely } from './safeConversion.ts'

export interface OpenedNote {
  /** The text of the note in pieces, in order. Their documents in a row are that of the whole note. */
  parts: string[]
  read(part: string): EditorDocument
}

const readPrepared = (text: string, definitions?: string) =>
  normalizeEditorValue(convertHashtagText(parseSafely(text, (part) => readMarkdown(part, { definitions }))))

/** Makes a note ready to be read piece by piece: what a screen shows first, then the rest. */
export function openNote(markdown: string): OpenedNote {
  const { parts, definitions } = cutMarkdown(prepareMarkdownForEditor(markdown))
  return { parts, read: (part) => readPrepared(part, definitions) }
}

/** The document of a whole note. */
export const readNote = (markdown: string): EditorDocument => readPrepared(prepareMarkdownForEditor(markdown))
