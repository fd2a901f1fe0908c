import { companionInputs } from '../../src/contracts/companion/companionInputs.ts'
import { adopt, setActive, updatePreferences, updateThresholds } from '../companion/changeCompanions.ts'
import { readCompanions } from '../companion/readCompanions.ts'
import { procedure, router } from '../rpc.ts'

export const companionRouter = router({
  state: procedure.query(({ ctx }) => readCompanions(ctx.database, ctx.userId)),

  adopt: procedure
    .input(companionInputs.adopt)
    .mutation(({ ctx, input }) => adopt(ctx.database, ctx.userId, input.speciesId)),

  setActive: procedure
    .input(companionInputs.setActive)
    .mutation(({ ctx, input }) => setActive(ctx.database, ctx.userId, input.adoptionId)),

  updatePreferences: procedure
    .input(companionInputs.updatePreferences)
    .mutation(({ ctx, input }) => updatePreferences(ctx.database, ctx.userId, input)),

  updateThresholds: procedure
    .input(companionInputs.updateThresholds)
    .mutation(({ ctx, input }) => updateThresholds(ctx.database, ctx.userId, input)),
})
