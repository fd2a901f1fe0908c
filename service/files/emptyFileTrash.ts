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

/** What notes outside the trash, comments, conversations and requests show, and the picture of the user. */
async function filesShownElsewhere(database: Database, userId: string): Promise<Set<string>> {
  const shown = await filesShownInNotes(database, userId, { trash: true })
  const comments = await database
    .selectFrom('commentMessage')
    .select('content as text')
    .where('authorId', '=', userId)
    .where('content', 'like', '%/api/file/%')
    .execute()
  const messages = await database
    .selectFrom('conversationMessage')
    .innerJoin('conversation', 'conversation.id', 'conversationId')
    .select('partsJson as text')
    .where('ownerId', '=', userId)
    .where('partsJson', 'like', '%/api/file/%')
    .execute()
  const requested = await database
    .selectFrom('featureImage')
    .innerJoin('file', 'file.id', 'fileId')
    .select('storedAs')
    .where('ownerId', '=', userId)
    .execute()
  const user = await database.selectFrom('user').select('image').where('id', '=', userId).executeTakeFirst()
  const texts = [...comments, ...messages].map(({ text }) => text)
  return new Set([
    ...shown,
    ...requested.map(({ storedAs }) => storedAs),
    ...[...texts, user?.image ?? ''].flatMap(filesShownIn),
  ])
}
