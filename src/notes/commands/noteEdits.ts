import { isReadByOthers, type Sharing } from '../../contracts/notes/isReadByOthers.ts'
import { type LegacyNote, NoteType, noteKindOf } from '../../contracts/notes/legacyNote.ts'
import { writeHashtag } from '../../contracts/tags/hashtags/writeHashtag.ts'
import {
  archiveNote,
  convertNote,
  editText,
  purgeNote,
  type SaveChange,
  trashNote,
  updateNote,
} from '../../transport/notes/noteChanges.ts'
import type { UpdateNote } from '../../transport/notes/optimisticNote.ts'
import type { ChangeNotes, Edit } from './changeNotes.ts'

// What the commands of `noteCommands.tsx` do to notes, wherever they are given. `change` tells people about it.

type Notes = readonly LegacyNote[]

type Shelf = Pick<UpdateNote, 'archived' | 'trashed'>

/** Takes back what a command has changed, and no more: others may have deleted or archived the note since its card was loaded. */
const putBack = ({ id, version, updatedAt }: LegacyNote, save: SaveChange, shelf: Shelf) =>
  save(updateNote, { id, baseVersion: 0, ...shelf, updatedAt, isUndo: true, undoneVersion: version + 1 })

export const undoArchiving: Edit = (note, save) => putBack(note, save, { archived: note.isArchived })
export const undoTrashing: Edit = (note, save) => putBack(note, save, { trashed: note.isRecycle })

/** The archive and the recycle bin show both types: there, a converted note stays where it is. */
function convertedText([note]: Notes) {
  if (note?.isArchived || note?.isRecycle) return 'update-successfully'
  return note?.type === NoteType.NOTE ? 'now-a-quenz' : 'now-a-note'
}

/** Turns short notes into notes, and the other way round. */
export const convertNotes = (notes: Notes, change: ChangeNotes) =>
  change(
    notes,
    ({ id, type }, save) => save(convertNote, { id, toType: type === NoteType.NOTE ? 'QUENZ' : 'NOTE' }),
    convertedText(notes),
    ({ id, type, version, updatedAt }, save) =>
      save(convertNote, {
        id,
        toType: noteKindOf(type) ?? 'QUENZ',
        updatedAt,
        undoneVersion: version + 1,
      }),
  )

export const togglePins = (notes: Notes, change: ChangeNotes) =>
  change(
    notes,
    ({ id, isTop }, save) => save(updateNote, { id, baseVersion: 0, isTop: !isTop }),
    'update-successfully',
  )

/** Writes a tag below the notes that don't have it. Their last change stays: many old notes would be new again. */
export function tagNotes(notes: Notes, change: ChangeNotes, path: string) {
  const line = `\n\n${writeHashtag(path)}`
  const tagged = new Set<string>()
  const withTag: Edit = ({ id }, save) =>
    save(editText, {
      id,
      keepsTime: true,
      edit({ content, tagPaths }) {
        if (tagPaths.includes(path)) return content
        tagged.add(id)
        return content.trimEnd() + line
      },
    })
  // Notes that had the tag before keep it.
  const withoutTag: Edit = ({ id }, save) =>
    save(editText, {
      id,
      keepsTime: true,
      edit: ({ content }) =>
        tagged.has(id) && content.endsWith(line) ? content.slice(0, -line.length) : content,
    })
  return change(notes, withTag, 'update-successfully', withoutTag)
}

/** Unlike deleting, archiving takes nothing away from readers. */
export const archivedText = (notes: readonly Sharing[]) =>
  notes.some(isReadByOthers) ? 'archived-still-shared' : 'note-archived'

export const archiveNotes = (notes: Notes, change: ChangeNotes) =>
  change(notes, ({ id }, save) => save(archiveNote, { id }), archivedText(notes), undoArchiving)

/** Archives notes, or brings them back from the archive or the trash. */
export const toggleArchived = (notes: Notes, change: ChangeNotes) =>
  change(
    notes,
    ({ id, isArchived, isRecycle }, save) =>
      isRecycle
        ? save(updateNote, { id, baseVersion: 0, trashed: false, archived: false })
        : save(archiveNote, { id, archived: !isArchived }),
    notes.some((note) => note.isRecycle && isReadByOthers(note))
      ? 'restored-not-shared'
      : notes[0]?.isArchived || notes[0]?.isRecycle
        ? 'restored'
        : archivedText(notes),
    (note, save) =>
      note.isRecycle
        ? putBack(note, save, { trashed: true, archived: note.isArchived })
        : undoArchiving(note, save),
  )

export const trashNotes = (notes: Notes, change: ChangeNotes) =>
  change(notes, ({ id }, save) => save(trashNote, { id }), 'now-in-trash', undoTrashing)

export const purgeNotes = (notes: Notes, change: ChangeNotes, deleteAttachments = false) =>
  change(
    notes,
    async ({ id, isRecycle }, save) => {
      // Only what lies in the recycle bin can be deleted for good.
      if (!isRecycle) await save(trashNote, { id })
      return save(purgeNote, { id, deleteAttachments })
    },
    'operation-success',
  )
