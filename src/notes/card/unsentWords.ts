import { observable, reaction } from 'mobx'
import { isOpenElsewhere } from '../../platform/windowLock.ts'
import { isLeftIn } from '../../stores/unsent/isLeftIn.ts'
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

/** Whether this device has changes of a note that were not sent, be it only a picture. Observable. */
export const hasUnsentWords = (note: EditedNote): boolean =>
  textOnDevice(note) !== note.content || hasUnsentFiles(note)

const textOnDevice = ({ id, content }: EditedNote) => drafts.get(id) ?? content

/** Whether files were added to a note that was not sent since. Observable. */
export function hasUnsentFiles(note: EditedNote): boolean {
  const text = textOnDevice(note)
  const hasFile = ({ path }: { path: string }) => note.attachments.some((file) => file.path === path)
  return noteDrafts.editAttachmentsStorage.list.some(
    (file) => file.id === note.id && isLeftIn(text, file) && !hasFile(file) && !isOpenElsewhere(file.window),
  )
}
