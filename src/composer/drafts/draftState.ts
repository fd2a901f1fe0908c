import { createNoteEditor } from '../../editor/createNoteEditor.ts'
import { unparsedTexts } from '../../editor/surface/longNotes/UnparsedText.ts'
import { editorMarkdown, keepMarkdown } from '../../editor/writing/saving/editorMarkdown.ts'
import { hasLines } from '../../platform/hasLines.ts'
import { idleTime } from '../../platform/idleTime.ts'
import type { EditDraft as StoredDraft } from '../../stores/unsent/noteDrafts.ts'
import { hasVisibleText } from '../hasVisibleText.ts'

export type DraftText = Pick<StoredDraft, 'content' | 'suggested' | 'base'>

/**
 * What becomes of a draft when its note is opened: a current one is continued, an outdated one would hide what was written
 * elsewhere since, and the note already has the words of one that is done.
 */
export function draftState({ content, base }: DraftText, note: string): 'current' | 'outdated' | 'done' {
  if (!hasVisibleText(content) || content === note) return 'done'
  if (base === undefined || base === note) return 'current'
  // Only now, since it takes time for a long note.
  const draft = savedForm(content)
  const [before, now] = [savedForm(base), savedForm(note)]
  if (draft === before || hasLines(now, draft)) return 'done'
  return before === now ? 'current' : 'outdated'
}

/** The Markdown of an unchanged text: the editor formats it its own way. */
export const savedForm = (markdown: string) =>
  withoutNewIds(editorMarkdown(createNoteEditor(markdown), markdown))

/** The same in small steps: for a novel it takes a second, which people who write would feel. */
export async function savedFormWhenIdle(markdown: string): Promise<string> {
  const editor = createNoteEditor(markdown)
  const text = unparsedTexts.get(editor)
  while (text?.length) {
    await idleTime()
    const { index } = text
    text.parsePart()
    keepMarkdown(editor.children.slice(index, text.index))
  }
  return withoutNewIds(editorMarkdown(editor, markdown))
}

/** Opening a note gives its callouts and media ids, which nobody has written. */
export const withoutNewIds = (markdown: string) => markdown.replace(/ id="[\w-]{10}"/g, '')
