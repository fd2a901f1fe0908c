import { aiInputs } from '../../src/contracts/ai/aiInputs.ts'
import { suggestEmoji, suggestTags, writeForNote } from '../ai/helpers.ts'
import { procedure, router } from '../rpc.ts'

/** Small helpers for notes and tags, beside the assistant. */
export const aiRouter = router({
  writing: procedure
    .input(aiInputs.writing)
    .mutation(({ ctx, input, signal }) => writeForNote(ctx, input, signal)),
  autoTag: procedure.input(aiInputs.autoTag).mutation(({ ctx, input }) => suggestTags(ctx, input.content)),
  autoEmoji: procedure
    .input(aiInputs.autoEmoji)
    .mutation(({ ctx, input }) => suggestEmoji(ctx, input.content)),
})
