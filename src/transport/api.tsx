import type { QueryClient } from '@tanstack/react-query'
import { createTRPCClient, httpBatchLink, retryLink, type TRPCLink } from '@trpc/client'
import { createTRPCContext } from '@trpc/tanstack-react-query'
import type { ReactNode } from 'react'
import superjson from 'superjson'
import type { AppRouter } from '../../service/router.ts'
import { trpcUrl } from './apiOrigin.ts'
import { isSentAgain } from './lostAnswers.ts'
import { nameCreated } from './nameCreated.ts'
import { sendingTime } from './sendingTime.ts'
import { notReached, serviceFetch } from './serviceFetch.ts'
import { assertOwnSession } from './session/ownSession.ts'

/** In milliseconds, for everything but what is sent. */
const longestWait = 60_000

/** Whether later changes wait for the answer, of the same note or setting, or of tags. */
const isAwaited = (address: string) => /^[^?]*[/,](note|comment|config|tag(?!\.suggest))\./.test(address)

const batchLink = (assertSession: typeof assertOwnSession, methodOverride?: 'POST') =>
  httpBatchLink<AppRouter>({
    url: trpcUrl(),
    methodOverride,
    transformer: superjson,
    // The service refuses requests with more than 150.
    maxItems: 100,
    async fetch(address, options) {
      const send = async (signal = options?.signal) => {
        await assertSession()
        return serviceFetch(address, { ...options, credentials: 'include', signal })
      }
      if (!isAwaited(String(address))) return send()
      // A request that is never answered would hold them up for ever.
      const timeout = AbortSignal.timeout(longestWait + sendingTime(options?.body))
      const signal = options?.signal ? AbortSignal.any([options.signal, timeout]) : timeout
      // The service may also be silent when it is asked for the session.
      const silence = new Promise<never>((_, reject) => timeout.addEventListener('abort', reject))
      return Promise.race([send(signal), silence]).catch((error) => {
        throw timeout.aborted ? notReached() : error
      })
    },
  })

/** Calls that wait for Apps, and those that wait for models or other sites. */
const slowCalls = [/^app[A-Z]|unified/, /^search\.|musicMetadata/]

/** Batches slow calls by themselves: one that never answers would hold up what was asked for at the same time. */
const apartFromSlow =
  (link: TRPCLink<AppRouter>): TRPCLink<AppRouter> =>
  (runtime) => {
    const others = link(runtime)
    const apart = slowCalls.map((kind) => ({ kind, send: link(runtime) }))
    return (call) => (apart.find(({ kind }) => kind.test(call.op.path))?.send ?? others)(call)
  }

const hasPassword = (input: unknown) =>
  typeof input === 'object' && input !== null && 'password' in input && Boolean(input.password)

/** Sends queries with a password by POST: the log of a proxy has the whole address of each request. */
const keepPasswords =
  (link: TRPCLink<AppRouter>, postLink: TRPCLink<AppRouter>): TRPCLink<AppRouter> =>
  (runtime) => {
    const [others, secret] = [link(runtime), postLink(runtime)]
    return (call) => (call.op.type === 'query' && hasPassword(call.op.input) ? secret : others)(call)
  }

/** A service that is down for a while must not get the same calls for ever. */
const maxAttempts = 10

/** Asks again for what was too long to be answered in one request with the other calls. The service has not begun it. */
const askAgain = retryLink<AppRouter>({
  retry: ({ error, attempts }) => error.data?.code === 'SERVICE_UNAVAILABLE' && attempts < maxAttempts,
})

const repeatLost = retryLink<AppRouter>({
  retry: ({ op, error, attempts }) => attempts === 1 && isSentAgain(op, error),
})

/**
 * Each client batches the calls of one tick into one request. `assertSession` rejects what must not be sent in the
 * current session.
 */
export const createApiClient = (assertSession = assertOwnSession) =>
  createTRPCClient<AppRouter>({
    links: [
      nameCreated,
      repeatLost,
      askAgain,
      keepPasswords(apartFromSlow(batchLink(assertSession)), batchLink(assertSession, 'POST')),
    ],
  })

export type ApiClient = ReturnType<typeof createApiClient>

const { TRPCProvider, useTRPC, useTRPCClient } = createTRPCContext<AppRouter>()

/** The service's procedures as query and mutation options. */
export const useApi = useTRPC
export const useApiClient = useTRPCClient

interface ApiProviderProps {
  client: ApiClient
  queryClient: QueryClient
  children: ReactNode
}

export function ApiProvider({ client, queryClient, children }: ApiProviderProps) {
  return (
    <TRPCProvider trpcClient={client} queryClient={queryClient}>
      {children}
    </TRPCProvider>
  )
}
