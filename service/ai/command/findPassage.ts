import type { AiPassageComment } from '../../../src/contracts/ai/editorCommand.ts'
import { loadMarkdown, type Passage } from './readNote.ts'

/**
 * The comment that an answer makes on a line, with the words that it is about. Looking for words that the note doesn't have
 * would keep the editor busy, so the comment is then about the whole line.
 */
export async function findPassage(
  lines: readonly Passage[],
  { line, passage, comment }: Record<string, unknown>,
): Promise<AiPassageComment | undefined> {
  const found = lines[Number(line) - 1]
  if (!found || typeof comment !== 'string' || !comment.trim()) return undefined
  const { parseNote, plainText } = await loadMarkdown()
  const textOf = (markdown: string) => plainText(parseNote(markdown))
  const words = typeof passage === 'string' ? passage.trim() : ''
  const isExact = words !== '' && textOf(found.markdown).includes(textOf(words))
  return { blockId: found.id, content: isExact ? words : found.markdown, comment: comment.trim() }
}
