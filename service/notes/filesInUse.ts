import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'

const address = new RegExp(`${filePath({ storedAs: '' })}([\\w-]+(?:\\.\\w+)?)`, 'g')

/** The names of the stored files that a text shows. */
export const filesShownIn = (text: string): string[] =>
  Array.from(text.matchAll(address), ([, name = '']) => name)

interface Except {
  /** The notes in the trash. */
  trash?: boolean
}

/**
 * Returns the names of the stored files that the user's notes, comments, conversations, feature requests or profile show.
 * They must outlive the note that they are attached to: a picture that was copied is attached to the first place only.
 */
export async function filesInUse(
  database: Database,
  ownerId: string,
  except: Except = {},
): Promise<Set<string>> {
  const comments = await database
    .selectFrom('commentMessage')
    .select('content as text')
    .where('authorId', '=', ownerId)
    .where('content', 'like', '%/api/file/%')
    .execute()
  const messages = await database
    .selectFrom('conversationMessage')
    .innerJoin('conversation', 'conversation.id', 'conversationId')
    .select('partsJson as text')
    .where('ownerId', '=', ownerId)
    .where('partsJson', 'like', '%/api/file/%')
    .execute()
  const requested = await database
    .selectFrom('featureImage')
    .innerJoin('file', 'file.id', 'fileId')
    .select('storedAs')
    .where('ownerId', '=', ownerId)
    .execute()
  const user = await database
    .selectFrom('user')
    .select('image as text')
    .where('id', '=', ownerId)
    .executeTakeFirst()
  const texts = [...(await notesWithFiles(database, ownerId, except)), ...comments, ...messages, user]
  return new Set([
    ...requested.map(({ storedAs }) => storedAs),
    ...texts.flatMap((found) => filesShownIn(found?.text ?? '')),
  ])
}

function notesWithFiles(database: Database, ownerId: string, except: Except) {
  // The cover of a note is in its metadata.
  const text = sql<string>`content || metadataJson`
  let showing = database
    .selectFrom('note')
    .select(text.as('text'))
    .where('ownerId', '=', ownerId)
    .where(sql<boolean>`instr(${text}, ${filePath({ storedAs: '' })}) > 0`)
  if (except.trash) showing = showing.where('shelf', '!=', 'trash')
  return showing.execute()
}
