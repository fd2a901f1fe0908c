import { z } from 'zod'
import { tourSteps } from './onboardingState.ts'

const atStep = z.object({ step: z.enum(['welcome', ...tourSteps]) })

export const onboardingInputs = { pause: atStep, dismiss: atStep }
