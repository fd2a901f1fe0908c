import type { NoteListPage } from '../../src/contracts/notes/note.ts'
import { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import { findRelated, searchByMeaning } from '../ai/meaning/searchByMeaning.ts'
import { searchEverything } from '../apps/searchEverything.ts'
import { searchNotes } from '../notes/searchNotes.ts'
import { procedure, router } from '../rpc.ts'

export const searchRouter = router({
  notes: procedure
    .input(searchInputs.notes)
    .query(
      async ({ ctx, input }): Promise<NoteListPage> =>
        input.mode === 'ai'
          ? { items: await searchByMeaning(ctx, input) }
          : searchNotes(ctx.database, ctx.userId, input),
    ),

  unified: procedure.input(searchInputs.unified).query(({ ctx, input }) => {
    // Tokens open notes, tags and files, and not what Apps keep.
    const sources = input.sources.filter((source) => source === 'NOTE' || !ctx.scopes)
    return searchEverything(ctx.database, ctx.userId, { ...input, sources })
  }),

  related: procedure.input(searchInputs.related).query(({ ctx, input }) => findRelated(ctx, input)),
})
