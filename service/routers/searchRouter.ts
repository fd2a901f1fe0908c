import { searchInputs } from '../../src/contracts/inputs/searchInputs.ts'
import { searchNotes } from '../notes/searchNotes.ts'
import { procedure, router } from '../rpc.ts'

export const searchRouter = router({
  notes: procedure
    .input(searchInputs.notes)
    .query(({ ctx, input }) => searchNotes(ctx.database, ctx.userId, input)),
})
