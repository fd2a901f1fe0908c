import { noteInputs } from '../../src/contracts/notes/noteInputs.ts'
import { readExportPage } from '../notes/exportPage.ts'
import { listNotes } from '../notes/listNotes.ts'
import { readHistory, restoreVersion } from '../notes/noteHistory.ts'
import { readNamedNotes } from '../notes/readNamedNotes.ts'
import { readNote } from '../notes/readNotes.ts'
import { removeNotes } from '../notes/removeNotes.ts'
import { changeNote, createNote, updateNote } from '../notes/saveNote.ts'
import { setProfilePublication } from '../publishing/blog/publishNote.ts'
import { readDirectShare } from '../publishing/blog/readPost.ts'
import { shareNote } from '../publishing/shareNote.ts'
import { procedure, publicProcedure, router, usesReserve } from '../rpc.ts'
import { reporting } from '../webhooks/tellWebhook.ts'

export const noteRouter = router({
  list: procedure
    .input(noteInputs.list)
    .query(({ ctx, input }) => listNotes(ctx.database, ctx.userId, input)),

  get: procedure
    .input(noteInputs.get)
    .query(({ ctx, input }) => readNote(ctx.database, ctx.userId, input.id)),

  listByIds: procedure
    .input(noteInputs.listByIds)
    .query(({ ctx, input }) => readNamedNotes(ctx.database, ctx.userId, input.ids)),

  // Ignores `tagPaths`: tags are derived from the text.
  create: procedure
    .input(noteInputs.create)
    .mutation(({ ctx, input: { tagPaths, ...note } }) =>
      reporting(
        ctx,
        'note.created',
        createNote(ctx.database, ctx.userId, { ...note, needsFiles: ctx.scopes !== undefined }),
      ),
    ),

  // Accepts a stale `baseVersion` from people's clients unless they ask: some send 0, and the history keeps overwritten
  // texts. Programs read a note, think for a while, and replace all of it.
  update: procedure
    .input(noteInputs.update)
    .mutation(({ ctx, input: { id, baseVersion, onlyIfCurrent, tagPaths, ...change } }) =>
      reporting(
        ctx,
        change.trashed ? 'note.trashed' : 'note.updated',
        updateNote(ctx.database, ctx.userId, id, {
          ...change,
          baseVersion: ctx.scopes || onlyIfCurrent ? baseVersion : undefined,
        }),
      ),
    ),

  convert: procedure
    .input(noteInputs.convert)
    .mutation(({ ctx, input: { id, toType: type, ...change } }) =>
      reporting(ctx, 'note.updated', changeNote(ctx.database, ctx.userId, id, { type, ...change })),
    ),

  exportPage: procedure
    .input(noteInputs.exportPage)
    .query(({ ctx, input }) => readExportPage(ctx.database, ctx.userId, input)),

  shareNote: procedure
    .use(usesReserve)
    .input(noteInputs.shareNote)
    .mutation(({ ctx, input }) => shareNote(ctx.database, ctx.userId, input)),
  setProfilePublication: procedure
    .use(usesReserve)
    .input(noteInputs.setProfilePublication)
    .mutation(({ ctx, input }) => setProfilePublication(ctx.database, ctx.userId, input)),
  /** Public: anyone with the link can call it. Owners see what their readers see. */
  publicDetail: publicProcedure
    .input(noteInputs.publicDetail)
    .mutation(({ ctx, input }) =>
      readDirectShare({ ...ctx, userId: undefined }, input.shareEncryptedUrl, input.password),
    ),

  history: procedure
    .input(noteInputs.history)
    .query(({ ctx, input }) => readHistory(ctx.database, ctx.userId, input)),

  restoreVersion: procedure
    .input(noteInputs.restoreVersion)
    .mutation(({ ctx, input }) =>
      reporting(ctx, 'note.updated', restoreVersion(ctx.database, ctx.userId, input)),
    ),

  trash: procedure
    .use(usesReserve)
    .input(noteInputs.trash)
    .mutation(({ ctx, input }) =>
      reporting(ctx, 'note.trashed', changeNote(ctx.database, ctx.userId, input.id, { trashed: true })),
    ),

  restore: procedure
    .input(noteInputs.restore)
    .mutation(({ ctx, input }) =>
      reporting(
        ctx,
        'note.updated',
        changeNote(ctx.database, ctx.userId, input.id, { trashed: false, isUndo: input.isUndo }),
      ),
    ),

  archive: procedure
    .input(noteInputs.archive)
    // Archiving restores a note from the trash, so that emptying the trash doesn't delete it.
    .mutation(({ ctx, input: { id, archived } }) =>
      reporting(
        ctx,
        'note.updated',
        changeNote(ctx.database, ctx.userId, id, { archived, trashed: archived ? false : undefined }),
      ),
    ),

  purge: procedure
    .use(usesReserve)
    .input(noteInputs.purge)
    .mutation(({ ctx, input }) => removeNotes(ctx, { id: input.id }, input.deleteAttachments)),

  emptyTrash: procedure
    .use(usesReserve)
    .input(noteInputs.emptyTrash)
    .mutation(({ ctx, input }) => removeNotes(ctx, 'trash', input.deleteAttachments)),
})
