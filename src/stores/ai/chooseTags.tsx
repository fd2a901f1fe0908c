import type { Note } from '../../contracts/notes/note.ts'
import { frontMatter } from '../../contracts/transfer/frontMatter.ts'
import { AutoTagDialog } from '../../screens/suggestions.ts'
import { translations } from '../../texts/translations.ts'
import { changeNote, editText } from '../../transport/notes/noteChanges.ts'
import { DialogStore } from '../DialogStore.ts'
import { runWithToast } from '../notes/runWithToast.ts'
import { whileThinking } from './chooseEmoji.tsx'

/** Lets people choose from tags that a model suggests for a note, and adds them to its text. */
export async function chooseTags(noteId: string, suggest: () => Promise<string[]>): Promise<string[]> {
  const open = DialogStore.opener()
  const tags = await whileThinking(async () => {
    const [found] = await Promise.all([suggest(), AutoTagDialog.preload()])
    if (found.length === 0) throw new Error(translations.t('no-suggested-tags'))
    return found
  })
  if (!tags) return []
  void open({
    size: '2xl',
    title: translations.t('ai-tag'),
    content: (
      <AutoTagDialog
        tags={tags}
        onSelect={async (chosen, isBefore) => {
          // Somebody may have written in the note while the dialog was open. After a lost answer, it has the tags already.
          const edit = ({ content, tagPaths }: Note) => {
            const missing = chosen.filter((tag) => !tagPaths.includes(tag.slice(1)))
            return missing.length > 0 ? withTags(content, missing, isBefore) : content
          }
          const save = () => changeNote(editText, { id: noteId, edit }, { quiet: true })
          if (chosen.length > 0) await runWithToast(save())
        }}
      />
    ),
  })
  return tags
}

/** The text with a line of tags before or after it. Properties of a note have to stay at its very beginning. */
export function withTags(content: string, tags: readonly string[], isBefore: boolean): string {
  const line = tags.join(' ')
  if (!isBefore) return `${content}\n\n${line}`
  const [properties = ''] = frontMatter.exec(content) ?? []
  return `${properties}${line}\n\n${content.slice(properties.length)}`
}
