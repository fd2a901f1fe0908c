import { rewriteHashtags } from '../contracts/tags/hashtags/noteHashtags.ts'
import { writeHashtag } from '../contracts/tags/hashtags/writeHashtag.ts'
import { event } from '../transport/event.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { newNoteEditor } from './openEditors.ts'

/** Renames tags in the next note too, which would bring the former one back: that of this window, and those of others. */
export function watchRenamedTags() {
  const otherWindows = new BroadcastChannel('quenzo-renamed-tags')
  otherWindows.onmessage = ({ data: { from, to } }) => renameTagInDraft(from, to)
  event.on('tag:renamed', (from, to) => {
    renameTagInDraft(from, to)
    otherWindows.postMessage({ from, to })
  })
}

function renameTagInDraft(from: string, to: string) {
  const rename = (path: string) =>
    path === from || path.startsWith(`${from}/`) ? to + path.slice(from.length) : path
  const editor = newNoteEditor()?.editorAdapter
  if (editor) return editor.renameTags(rename)
  const text = newNoteDraft.read()
  const renamed = rewriteHashtags(text, (path, written) =>
    rename(path) === path ? written : writeHashtag(rename(path)),
  )
  // A text with open suggestions is a document of its own, which would lose them.
  if (renamed !== text && !newNoteDraft.readSuggested()) newNoteDraft.save(renamed)
}
