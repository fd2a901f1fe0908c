import { initTRPC, TRPCError } from '@trpc/server'
import superjson from 'superjson'
import { ZodError } from 'zod'
import './readableIssues.ts'
import type { TokenScope } from '../src/contracts/tokens/agentToken.ts'
import type { Accounts } from './accounts/Accounts.ts'
import { isAdministrator } from './accounts/administrators.ts'
import type { ModelSettings } from './ai/models/findModels.ts'
import type { Database } from './database/openDatabase.ts'
import type { FileStore } from './files/FileStore.ts'
import type { ImportRunner } from './imports/ImportRunner.ts'
import type { Sharing } from './publishing/Visit.ts'
import type { Settings } from './settings.ts'
import { neededScope } from './tokens/tokenRights.ts'

export interface Context {
  database: Database
  accounts: Accounts
  files: FileStore
  imports: ImportRunner
  /** What visitors with a link need. */
  sharing: Sharing
  settings: ModelSettings & Pick<Settings, 'isPublic'>
  /** Absent for a visitor without a session. */
  userId?: string
  /** What a program may do that came with a token; absent for the user's own session. */
  scopes?: readonly TokenScope[]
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
const requireUser = rpc.middleware(({ ctx, next, path, type }) => {
  if (!ctx.userId) throw new TRPCError({ code: 'UNAUTHORIZED', message: 'Unauthorized' })
  const scope = neededScope(path, type === 'mutation')
  if (ctx.scopes && !(scope && ctx.scopes.includes(scope))) {
    throw new TRPCError({ code: 'FORBIDDEN', message: 'This token does not open that.' })
  }
  return next({ ctx: { ...ctx, userId: ctx.userId } })
})

/** A procedure for signed-in users. */
export const procedure = rpc.procedure.use(requireUser)

const requireAdministrator = rpc.middleware(async ({ ctx, next }) => {
  if (!ctx.userId || !(await isAdministrator(ctx.database, ctx.userId))) {
    throw new TRPCError({ code: 'FORBIDDEN', message: 'Only an administrator may do that.' })
  }
  return next()
})

/** A procedure for those who look after this installation. */
export const adminProcedure = procedure.use(requireAdministrator)

/** A procedure for everybody, signed in or not. A token opens nothing there that its scopes don't name. */
export const publicProcedure = rpc.procedure.use(({ ctx, next }) =>
  next({ ctx: { ...ctx, userId: ctx.scopes ? undefined : ctx.userId } }),
)
