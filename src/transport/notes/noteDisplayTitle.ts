import { firstLine } from '../../contracts/notes/noteTitle.ts'
import { withoutItemNumbers } from '../../contracts/notes/plainText.ts'

/** What a note is called in the assistant and in notices. */
export const noteDisplayTitle = (
  { title, content }: { title?: string | null; content?: string | null },
  fallback = 'Untitled',
): string => title?.trim().replace(/\.md$/i, '') || firstLine(withoutItemNumbers(content ?? '')) || fallback

export const markdownFileName = (...note: Parameters<typeof noteDisplayTitle>) =>
  `${noteDisplayTitle(...note)}.md`
