import { aiInputs } from '../../src/contracts/ai/aiInputs.ts'
import { suggestEmoji } from '../ai/suggestEmoji.ts'
import { suggestTags } from '../ai/suggestTags.ts'
import { writeForNote } from '../ai/writeForNote.ts'
import { procedure, router } from '../rpc.ts'

/** Small helpers for notes and tags, beside the assistant. */
export const aiRouter = router({
  writing: procedure
    .input(aiInputs.writing)
    .mutation(({ ctx, input, signal }) => writeForNote(ctx, input, signal)),
  autoTag: procedure
    .input(aiInputs.autoTag)
    .mutation(({ ctx, input }) => suggestTags(ctx, input.content, input.modelId)),
  autoEmoji: procedure
    .input(aiInputs.autoEmoji)
    .mutation(({ ctx, input }) => suggestEmoji(ctx, input.content, input.modelId)),
})
