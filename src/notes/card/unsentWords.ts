import { observable, reaction } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { isOpenElsewhere } from '../../platform/windowLock.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'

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

/** Whether this device has changes of a note that were not sent. Observable. */
export const hasUnsentWords = ({ id, content }: Pick<LegacyNote, 'id' | 'content'>): boolean =>
  (drafts.get(id) ?? content) !== content
