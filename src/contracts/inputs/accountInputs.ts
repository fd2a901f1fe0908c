import { z } from 'zod'

export const accountInputs = {
  captureAppleAuthorization: z.object({ authorizationCode: z.string() }),
}
