import { TRPCError } from '@trpc/server'
import { ModelRefusal } from './ModelServer.ts'

/** A provider's refusal is the user's to solve, and no failure of this service. */
export async function inWords<Answer>(answer: Promise<Answer>): Promise<Answer> {
  try {
    return await answer
  } catch (error) {
    const isSilent = error instanceof Error && error.name === 'TimeoutError'
    if (!(error instanceof ModelRefusal) && !isSilent) throw error
    const message = isSilent ? 'The provider does not answer.' : error.message
    throw new TRPCError({ code: 'BAD_REQUEST', message })
  }
}
