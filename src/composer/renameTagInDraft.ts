import { rewriteHashtags } from '../contracts/tags/hashtags/noteHashtags.ts'
import { writeHashtag } from '../contracts/tags/hashtags/writeHashtag.ts'
import { event } from '../transport/event.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { newNoteEditor } from './openEditors.ts'

/** Renames a tag in the next note too, which would bring the former one back. */
export function renameTagInDraft(from: string, to: string) {
  event.emit('editor:flush')
  const text = newNoteDraft.read()
  const renamed = rewriteHashtags(text, (path, written) =>
    path === from || path.startsWith(`${from}/`) ? writeHashtag(to + path.slice(from.length)) : written,
  )
  // A text with open suggestions is a document of its own, which would lose them.
  if (renamed === text || newNoteDraft.readSuggested()) return
  newNoteDraft.save(renamed)
  newNoteEditor()?.editorAdapter?.setValue(renamed)
}
