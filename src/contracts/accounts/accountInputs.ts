import { z } from 'zod'
import { isReadableName, longestName, unreadableName, usernamePattern } from './username.ts'

const username = z
  .string()
  .toLowerCase()
  .regex(
    usernamePattern,
    'A user ID has 3 to 40 lower-case letters, digits and "_", and begins with a letter or digit.',
  )

export const accountInputs = {
  captureAppleAuthorization: z.object({ authorizationCode: z.string() }),
  checkUsername: z.object({ username }),
  updateProfile: z.object({
    name: z
      .string()
      .trim()
      .min(1, 'A name is needed.')
      .max(longestName, `A name has at most ${longestName} characters.`)
      .refine(isReadableName, unreadableName),
    username,
  }),
  setPassword: z.object({ newPassword: z.string() }),
  delete: z.object({ confirmationEmail: z.string() }),
}
