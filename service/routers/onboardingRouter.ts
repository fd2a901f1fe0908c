import { procedure, router } from '../rpc.ts'

export const onboardingRouter = router({
  /** There is no tour yet, so it counts as completed. The client then shows the mascot and the next steps. */
  state: procedure.query(() => ({ shouldStart: false, showMascot: true, step: 'complete', version: 1 })),
})
