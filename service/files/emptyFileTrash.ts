import type { Database } from '../database/openDatabase.ts'
import { filesShownIn, filesShownInNotes } from '../notes/filesShownInNotes.ts'
import { purgeAttachments } from './changeAttachments.ts'
import type { FileStore } from './FileStore.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

/** Deletes the files in the trash for good, except for those that are still in use. Returns how many stay. */
export async function emptyFileTrash(storage: Storage): Promise<{ kept: number }> {
  const { database, userId } = storage
  const trash = await database
    .selectFrom('file')
    .leftJoin('note', 'note.id', 'file.noteId')
    .select(['file.id', 'file.storedAs', 'note.shelf'])
    .where('file.ownerId', '=', userId)
    .where('file.trashed', '=', 1)
    .execute()
  if (trash.length === 0) return { kept: 0 }
  const shown = await filesShownElsewhere(database, userId)
  const unused = trash.filter(({ storedAs, shelf }) => (shelf ?? 'trash') === 'trash' && !shown.has(storedAs))
  await purgeAttachments(
    storage,
    unused.map(({ id }) => id),
  )
  return { kept: trash.length - unused.length }
}

/** What notes outside the trash and comments show, and the picture of the user. */
async function filesShownElsewhere(database: Database, userId: string): Promise<Set<string>> {
  const shown = await filesShownInNotes(database, userId, { trash: true })
  const comments = await database
    .selectFrom('commentMessage')
    .select('content')
    .where('authorId', '=', userId)
    .where('content', 'like', '%/api/file/%')
    .execute()
  const user = await database.selectFrom('user').select('image').where('id', '=', userId).executeTakeFirst()
  const texts = [...comments.map(({ content }) => content), user?.image ?? '']
  return new Set([...shown, ...texts.flatMap(filesShownIn)])
}
