import { z } from 'zod'
import { tourSteps } from './onboardingState.ts'

const atStep = z.object({ step: z.enum(['welcome', ...tourSteps]) })

export const onboardingInputs = {
  /** With the page's language, which people may have chosen against that of their browser. */
  pause: atStep.extend({ language: z.string().max(20).optional() }),
  dismiss: atStep,
}
