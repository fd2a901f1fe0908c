import { procedure, router } from '../rpc.ts'

export const onboardingRouter = router({
  /** There is no tour here, so everybody has been on it. Who has is shown the mascot, and what to do next. */
  state: procedure.query(() => ({ shouldStart: false, showMascot: true, step: 'complete', version: 1 })),
})
