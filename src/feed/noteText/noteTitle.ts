import { stripInlineMarkdown } from './stripInlineMarkdown.ts'

/** The first line that says something. One that begins with a hashtag only files the note. */
function firstTextLine(content: string): string {
  for (const [source] of content.matchAll(/[^\r\n]+/g)) {
    const line = source.trim()
    if (!line || /^#[^\s#]/.test(line)) continue
    const text = stripInlineMarkdown(line.replace(/^#{1,6}\s+/, '').replace(/^>\s*/, ''))
    if (text) return text
  }
  return ''
}

/** What a note is called: by its writer, else by its first line. */
export const noteTitle = (title: string | null | undefined, content = ''): string =>
  title?.trim() || firstTextLine(content)
