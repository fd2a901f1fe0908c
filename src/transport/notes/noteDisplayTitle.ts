import { firstLine, noteTitle } from '../../contracts/notes/noteTitle.ts'

/** What a note is called in the assistant and in notices. A note may hold nothing but tags. */
export function noteDisplayTitle(
  { title, content }: { title?: string | null; content?: string | null },
  fallback = 'Untitled',
): string {
  const text = content ?? ''
  return title?.trim().replace(/\.md$/i, '') || noteTitle('', text) || firstLine(text) || fallback
}

export const markdownFileName = (...note: Parameters<typeof noteDisplayTitle>) =>
  `${noteDisplayTitle(...note)}.md`
