import { initTRPC, TRPCError } from '@trpc/server'
import superjson from 'superjson'
import { ZodError } from 'zod'
import './readableIssues.ts'
import type { TokenScope } from '../src/contracts/tokens/agentToken.ts'
import type { Accounts } from './accounts/Accounts.ts'
import { isAdministrator } from './accounts/administrators.ts'
import type { Relay } from './agents/relay/Relay.ts'
import type { CallQueue } from './CallQueue.ts'
import { isDiskFull, withDiskReserve } from './database/diskReserve.ts'
import type { Database } from './database/openDatabase.ts'
import type { FileStore } from './files/FileStore.ts'
import { readInput } from './http/readInput.ts'
import type { ImportRunner } from './imports/ImportRunner.ts'
import type { Sharing } from './publishing/Visit.ts'
import type { Settings } from './settings.ts'
import { neededScope, removeSharePasswords } from './tokens/tokenRights.ts'

/** What lives as long as the service. */
export interface Resources {
  database: Database
  accounts: Accounts
  files: FileStore
  imports: ImportRunner
  settings: Settings
  /** Dependencies of public pages. */
  sharing: Sharing
  /** Connects people's computers with their other devices. */
  relay: Relay
}

export interface Context extends Resources {
  /** The other calls of the same request. */
  calls?: CallQueue
  /** Where the request comes from, for limits that count by address. */
  address?: string
  /** Undefined without a session. */
  userId?: string
  /** The session itself. Undefined for access tokens. */
  signInId?: string
  /** The header "accept-language", by which imports know old encodings. */
  language?: string
  /** Scopes of an access token. Undefined for sessions. */
  scopes?: readonly TokenScope[]
  /** The request came with an access token that no longer works. */
  hasExpired?: boolean
}

/** The client signs the user out if a message contains "Unauthorized", so no other error may. */
export const unauthorizedMessage = (hasExpired = false) =>
  hasExpired ? 'Unauthorized: this token has expired.' : 'Unauthorized'

export const scopeMessage = 'This token does not open that.'

/** Returns an error's message for users, without internal details. */
function messageOf(error: TRPCError): string {
  if (error.cause instanceof ZodError) return error.cause.issues[0]?.message ?? 'Invalid input'
  if (isDiskFull(error.cause)) return 'The disk of the service is full. Delete something and try again.'
  if (error.code === 'PAYLOAD_TOO_LARGE') return 'This request is too long'
  if (error.code === 'INTERNAL_SERVER_ERROR') return 'The service failed. Please try again.'
  return error.message
}

/** The field that failed its check, for people who write programs. */
function fieldOf({ cause }: TRPCError) {
  const path = cause instanceof ZodError ? cause.issues[0]?.path : undefined
  return path?.length ? { field: path.join('.') } : {}
}

const rpc = initTRPC.context<Context>().create({
  transformer: { input: { serialize: superjson.serialize, deserialize: readInput }, output: superjson },
  isDev: false,
  // Clients wait for the whole of any other answer.
  jsonl: { contentType: 'application/jsonl' },
  errorFormatter: ({ shape, error }) => ({
    ...shape,
    message: messageOf(error),
    data: { ...shape.data, ...fieldOf(error) },
  }),
})

export const { router, createCallerFactory } = rpc

const procedureInTurn = rpc.procedure.use(async ({ ctx, next, getRawInput }) => {
  if (!ctx.calls) return next()
  // All calls of a request wait for its body, and would run at once when it is there. What is wrong with it, each says itself.
  await getRawInput().catch(() => {})
  return ctx.calls.run(next)
})

const requireUser = rpc.middleware(async ({ ctx, next, path, type }) => {
  if (!ctx.userId) throw new TRPCError({ code: 'UNAUTHORIZED', message: unauthorizedMessage(ctx.hasExpired) })
  const scope = neededScope(path, type === 'mutation')
  if (ctx.scopes && !(scope && ctx.scopes.includes(scope))) {
    throw new TRPCError({ code: 'FORBIDDEN', message: scopeMessage })
  }
  const result = await next({ ctx: { ...ctx, userId: ctx.userId } })
  // Who may change a link needs its password, to keep it.
  if (result.ok && ctx.scopes && !ctx.scopes.includes('note:write')) removeSharePasswords(result.data)
  return result
})

/** Requires a session or token. */
export const procedure = procedureInTurn.use(requireUser)

/**
 * For deletions: the disk may be full, and they are the only way out. Also for what keeps strangers from reading on, such as
 * the settings of a link, since each note or file has only one small row of them.
 */
export const usesReserve = rpc.middleware(({ next }) => withDiskReserve(next))

type UserContext = Context & { userId: string }

/** For mutations that all return the same overview: reads it after each change. */
export const changeThenRead =
  <Overview>(readOverview: (context: UserContext) => Promise<Overview>) =>
  <Input>(change: (context: UserContext, input: Input) => Promise<unknown>) =>
  async ({ ctx, input }: { ctx: UserContext; input: Input }) => {
    await change(ctx, input)
    return readOverview(ctx)
  }

const requireAdministrator = rpc.middleware(async ({ ctx, next }) => {
  if (!ctx.userId || !(await isAdministrator(ctx.database, ctx.userId))) {
    throw new TRPCError({ code: 'FORBIDDEN', message: 'Only an administrator may do that.' })
  }
  return next()
})

/** Requires an administrator. */
export const adminProcedure = procedure.use(requireAdministrator)

/** Public. Tokens don't identify their user here, because scopes are not checked. */
export const publicProcedure = procedureInTurn.use(({ ctx, next }) =>
  next({ ctx: { ...ctx, userId: ctx.scopes ? undefined : ctx.userId } }),
)
