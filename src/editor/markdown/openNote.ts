import { prepareMarkdownForEditor } from '../../markdown/text/unlinkedAutolinks.ts'
import type { EditorDocument } from '../document.ts'
import { convertHashtagText } from './convertHashtagText.ts'
import { normalizeEditorValue } from './normalizeEditorValue.ts'
import { cutMarkdown } from './read/cutMarkdown.ts'
import { readMarkdown } from './read/readMarkdown.ts'
import { deserializeMarkdownSafely, parseSafely } from './safeConversion.ts'

export interface OpenedNote {
  /** The text of the note in pieces, in order. Their documents in a row are that of the whole note. */
  parts: string[]
  read(part: string): EditorDocument
}

const settle = (document: EditorDocument) => normalizeEditorValue(convertHashtagText(document))

/** Makes a note ready to be read piece by piece: what a screen shows first, then the rest. */
export function openNote(markdown: string): OpenedNote {
  const { parts, definitions } = cutMarkdown(prepareMarkdownForEditor(markdown))
  const read = (part: string) => readMarkdown(part, { definitions })
  return { parts, read: (part) => settle(parseSafely(part, read)) }
}

/** The document of a whole note. */
export const readNote = (markdown: string): EditorDocument =>
  settle(deserializeMarkdownSafely(markdown, readMarkdown))
