import { observable, reaction } from 'mobx'
import { isWithoutWords } from '../../composer/drafts/draftsSetAside.ts'
import { isOpenElsewhere } from '../../platform/windowLock.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'

interface EditedNote {
  id: string
  content: string
  attachments: readonly { path: string }[]
}

/** The draft of each edited note. A map, so that a draft re-renders the card of its note alone. */
const drafts = observable.map<string, string>()

reaction(
  () =>
    noteDrafts.editContentStorage.list.flatMap(({ id, noteId = id, content, window }): [string, string][] =>
      isOpenElsewhere(window) ? [] : [[noteId, content]],
    ),
  (own) => drafts.replace(own),
  { fireImmediately: true },
)

/** Whether words for a note were not sent, also if it has been deleted since. Observable. */
export const hasDraft = (noteId: string): boolean => drafts.has(noteId)

/** Whether this device has changes of a note that were not sent, be it only a picture. Observable. */
export const hasUnsentWords = (note: EditedNote): boolean =>
  (drafts.get(note.id) ?? note.content) !== note.content || hasUnsentFiles(note)

/** Whether files were added below a note that was not sent since. Those in the text are changes of the text. Observable. */
export const hasUnsentFiles = ({ id, attachments }: EditedNote): boolean =>
  noteDrafts.editAttachmentsStorage.list.some(
    (file) =>
      (file.id === id || isWithoutWords(file, id)) &&
      !file.wasInText &&
      !attachments.some(({ path }) => path === file.path) &&
      !isOpenElsewhere(file.window),
  )
