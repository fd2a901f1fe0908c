import { TRPCError } from '@trpc/server'
import { failureText, isFromProvider } from './ModelServer.ts'

/** A provider's refusal is the user's to solve, and no failure of this service. */
export const inWords = <Answer>(answer: Promise<Answer>): Promise<Answer> =>
  answer.catch((error) => {
    if (!isFromProvider(error)) throw error
    const message = failureText(error, 'The provider does not answer.')
    throw new TRPCError({ code: 'BAD_REQUEST', message })
  })
