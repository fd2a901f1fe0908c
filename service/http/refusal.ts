import { TRPCError } from '@trpc/server'

/** For what the caller can mend. People read the message as it stands. */
export const refusal = (message: string) => new TRPCError({ code: 'BAD_REQUEST', message })
