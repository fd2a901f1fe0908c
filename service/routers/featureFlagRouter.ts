import { procedure, router } from '../rpc.ts'

export const featureFlagRouter = router({
  /** Every feature is as the client has it by itself. */
  resolved: procedure.query(() => ({ values: {} })),
})
