import { onboardingInputs } from '../../src/contracts/onboarding/onboardingInputs.ts'
import {
  endOnboarding,
  pauseOnboarding,
  readOnboarding,
  restartOnboarding,
} from '../onboarding/onboarding.ts'
import { procedure, router } from '../rpc.ts'

export const onboardingRouter = router({
  state: procedure.query(({ ctx }) => readOnboarding(ctx)),
  pause: procedure.input(onboardingInputs.pause).mutation(({ ctx, input }) => pauseOnboarding(ctx, input)),
  dismiss: procedure
    .input(onboardingInputs.dismiss)
    .mutation(({ ctx, input }) => endOnboarding(ctx, input.step)),
  complete: procedure.mutation(({ ctx }) => endOnboarding(ctx, 'complete')),
  restart: procedure.mutation(({ ctx }) => restartOnboarding(ctx)),
})
