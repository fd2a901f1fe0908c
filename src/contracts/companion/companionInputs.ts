import { z } from 'zod'
import { companionForms, type SpeciesId } from './companion.ts'

const adoptionId = z.string().trim().min(1).max(128)

const reward = z
  .int('A reward is a whole number.')
  .min(0, 'An activity earns at least 0 Sparks.')
  .max(10, 'An activity earns at most 10 Sparks.')

const sizes = 'A companion is 80 to 160 pixels large.'

const milestone = z
  .int('A milestone is a whole number.')
  .min(1, 'A milestone is at least 1.')
  .max(1_000_000, 'A milestone is at most 1,000,000.')

export const companionInputs = {
  adopt: z.strictObject({
    speciesId: z.enum(Object.keys(companionForms) as SpeciesId[], 'This species does not exist.'),
  }),

  setActive: z.strictObject({ adoptionId }),

  updatePreferences: z
    .strictObject({
      enabled: z.boolean(),
      showFloating: z.boolean(),
      showDesktop: z.boolean(),
      displaySize: z.int(sizes).min(80, sizes).max(160, sizes),
      soundEnabled: z.boolean(),
      animationsEnabled: z.boolean(),
      noteCreatedReward: reward,
      noteUpdatedReward: reward,
      aiAnsweredReward: reward,
      appActivityReward: reward,
    })
    .partial()
    .refine((preferences) => Object.values(preferences).some((value) => value !== undefined), {
      message: 'at least one preference is required',
    }),

  updateThresholds: z.strictObject({
    adoptionId,
    thresholds: z
      .array(milestone)
      .min(2, 'A companion has at least 2 milestones.')
      .max(4, 'A companion has at most 4 milestones.')
      .refine(
        (milestones) =>
          milestones.every((value, index) => index === 0 || value > (milestones[index - 1] ?? 0)),
        {
          message: 'thresholds must be strictly increasing',
        },
      ),
  }),
}
