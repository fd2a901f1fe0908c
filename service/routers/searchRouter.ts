import type { RelatedNotes } from '../../src/contracts/notes/note.ts'
import { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import { searchNotes } from '../notes/searchNotes.ts'
import { procedure, router } from '../rpc.ts'

export const searchRouter = router({
  notes: procedure
    .input(searchInputs.notes)
    .query(({ ctx, input }) => searchNotes(ctx.database, ctx.userId, input)),

  // Related notes need semantic search, which doesn't exist yet.
  related: procedure.input(searchInputs.related).query((): RelatedNotes => ({ mode: 'lexical', items: [] })),
})
