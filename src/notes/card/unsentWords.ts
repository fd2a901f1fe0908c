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
export function hasUnsentWords({ id, content, attachments }: EditedNote): boolean {
  const text = drafts.get(id) ?? content
  const hasFile = ({ path }: { path: string }) => attachments.some((file) => file.path === path)
  return (
    text !== content ||
    noteDrafts.editAttachmentsStorage.list.some(
      (file) => file.id === id && isLeftIn(text, file) && !hasFile(file) && !isOpenElsewhere(file.window),
    )
  )
}
