import type { Database } from '../../database/openDatabase.ts'

/**
 * Query for public posts: on an enabled blog, outside the trash, without a password and not expired. All lists, feeds
 * and previews start from it.
 */
export const publicPosts = (database: Database) =>
  database
    .selectFrom('blogPost')
    .innerJoin('blog', 'blog.ownerId', 'blogPost.ownerId')
    .innerJoin('noteShare', 'noteShare.noteId', 'blogPost.noteId')
    // An inner join lets SQLite begin with the notes of all people.
    .crossJoin('note')
    .whereRef('note.id', '=', 'blogPost.noteId')
    .where('enabled', '=', 1)
    .where('trashed', '=', 0)
    .where('sealedPassword', 'is', null)
    .where((eb) => eb.or([eb('expiresAt', 'is', null), eb('expiresAt', '>', Date.now())]))
