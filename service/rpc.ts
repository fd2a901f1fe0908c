import { initTRPC, TRPCError } from '@trpc/server'
import superjson from 'superjson'
import { ZodError } from 'zod'
import type { Database } from './database/openDatabase.ts'
import type { FileStore } from './files/FileStore.ts'

export interface Context {
  database: Database
  files: FileStore
  /** Absent for a visitor without a session. */
  userId?: string
}

/** What a refusal tells its reader: the failed check's own sentence, and nothing of this machine's inside. */
function messageOf(error: TRPCError): string {
  if (error.cause instanceof ZodError) return error.cause.issues[0]?.message ?? 'Invalid input'
  if (error.code === 'INTERNAL_SERVER_ERROR') return 'The service failed. Please try again.'
  return error.message
}

const rpc = initTRPC.context<Context>().create({
  transformer: superjson,
  isDev: false,
  errorFormatter: ({ shape, error }) => ({ ...shape, message: messageOf(error) }),
})

export const { router, createCallerFactory } = rpc

/** The client signs the user out when a message holds this word, so no other refusal may. */
const requireUser = rpc.middleware(({ ctx, next }) => {
  if (!ctx.userId) throw new TRPCError({ code: 'UNAUTHORIZED', message: 'Unauthorized' })
  return next({ ctx: { ...ctx, userId: ctx.userId } })
})

/** A procedure for signed-in users. */
export const procedure = rpc.procedure.use(requireUser)

/** A procedure for everybody, signed in or not. */
export const publicProcedure = rpc.procedure
