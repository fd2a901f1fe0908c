import { procedure, router } from '../rpc.ts'

export const onboardingRouter = router({
  /** There is no tour here, so everybody has been on it. */
  state: procedure.query(() => ({ shouldStart: false, showMascot: false, step: 'complete', version: 1 })),
})
