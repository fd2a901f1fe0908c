import type { Database } from '../../database/openDatabase.ts'

/**
 * Posts that everybody may read: on blogs that are switched on, outside the trash, without a password, and not ended. Any
 * list, feed or preview begins here.
 */
export const publicPosts = (database: Database) =>
  database
    .selectFrom('blogPost')
    .innerJoin('blog', 'blog.ownerId', 'blogPost.ownerId')
    .innerJoin('noteShare', 'noteShare.noteId', 'blogPost.noteId')
    .innerJoin('note', 'note.id', 'blogPost.noteId')
    .where('enabled', '=', 1)
    .where('trashed', '=', 0)
    .where('sealedPassword', 'is', null)
    .where((eb) => eb.or([eb('expiresAt', 'is', null), eb('expiresAt', '>', Date.now())]))
