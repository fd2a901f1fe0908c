import { frontMatter } from '../../contracts/transfer/frontMatter.ts'
import { AutoTagDialog } from '../../screens/suggestions.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { changeNote, editText } from '../../transport/notes/noteChanges.ts'
import { DialogStore } from '../DialogStore.ts'
import { runWithToast } from '../notes/runWithToast.ts'
import { whileThinking } from './chooseEmoji.tsx'

/** Lets people choose from tags that a model suggests for a note, and adds them to its text. */
export async function chooseTags(noteId: string, content: string): Promise<string[]> {
  const open = DialogStore.opener()
  const tags = await whileThinking(async () => {
    const [found] = await Promise.all([apiClient.ai.autoTag.mutate({ content }), AutoTagDialog.preload()])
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
          // Somebody may have written in the note while the dialog was open.
          const edit = (note: { content: string }) => withTags(note.content, chosen, isBefore)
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
