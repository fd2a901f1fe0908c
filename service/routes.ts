import type { IncomingMessage } from 'node:http'
import { fetchRequestHandler } from '@trpc/server/adapters/fetch'
import { incomingMessageToRequest } from '@trpc/server/adapters/node-http'
import { accountRoutes } from './accounts/accountRoutes.ts'
import { currentSession } from './accounts/currentUser.ts'
import { aiRoutes } from './ai/aiRoutes.ts'
import { dataRoutes } from './apps/data/dataRoutes.ts'
import { appDocumentation, documentationRoutes } from './apps/documentation/documentationRoutes.ts'
import { runtimeRoutes } from './apps/runtimeRoutes.ts'
import { CallQueue } from './CallQueue.ts'
import { isDiskFull, withDiskReserve } from './database/diskReserve.ts'
import { type FileOwner, fileRoutes } from './files/fileRoutes.ts'
import { findSharedFile, findSharePage } from './findSharedFile.ts'
import { answerJson, answerMessage, type Handler } from './http/answers.ts'
import { clientAddress } from './http/clientAddress.ts'
import { logError } from './http/logError.ts'
import { sendAnswer } from './http/sendAnswer.ts'
import { importUploadRoute } from './imports/importUploads.ts'
import { accountFeedRoute, blogRoutes } from './publishing/blog/blogRoutes.ts'
import { otherSitesRoute } from './publishing/hub/otherSitesRoute.ts'
import { secretRoute } from './publishing/secrets/secretRoute.ts'
import { appRouter } from './router.ts'
import { type Context, type Resources, scopeMessage, unauthorizedMessage } from './rpc.ts'
import { tokenUser } from './tokens/agentTokens.ts'
import { deviceRoutes } from './tokens/deviceRoutes.ts'
import { skillsRoute } from './tokens/skillsRoute.ts'

/** Bytes. Without a limit, a single request fills the memory of the service. */
const longestInput = { ofMembers: 32_000_000, ofStrangers: 1_000_000 }

/** Characters. An answer that nobody reads stays in memory for a minute, and anybody can ask for many. */
const longestAnswer = { ofMembers: 20_000_000, ofStrangers: 1_000_000 }

/** Calls in one request. Clients send up to 100. */
const maxBatchSize = 150

type Caller = Pick<Context, 'userId' | 'scopes' | 'hasExpired' | 'signInId'>

/** The handlers by the beginning of the path. The first match answers. */
export function createRoutes(resources: Resources): [prefix: string, handler: Handler][] {
  const { database, accounts, files, imports, settings, sharing } = resources
  const { publicOrigin } = settings
  const addressOf = clientAddress(settings)
  async function signInOf(request: IncomingMessage) {
    const signIn = await currentSession(accounts, request)
    return { userId: signIn?.user.id, signInId: signIn?.session.id }
  }
  const userIdOf = async (request: IncomingMessage) => (await signInOf(request)).userId

  /** Authenticates by access token, else by session. An invalid token is rejected even with a valid session. */
  async function callerOf(request: IncomingMessage): Promise<Caller> {
    const program = await tokenUser(database, request)
    return program === undefined ? signInOf(request) : (program ?? {})
  }

  /** Returns the user whose files the request may read or change, or why it may not. */
  async function fileOwnerOf(request: IncomingMessage): Promise<FileOwner> {
    const { userId, scopes, hasExpired } = await callerOf(request)
    if (!userId) return { status: 401, message: unauthorizedMessage(hasExpired) }
    const needed = request.method === 'GET' || request.method === 'HEAD' ? 'note:read' : 'note:write'
    return !scopes || scopes.includes(needed) ? { userId } : { status: 403, message: scopeMessage }
  }

  const procedures: Handler = async (request, response) => {
    const caller = await callerOf(request)
    // Nobody would end the answer to a client that has left meanwhile.
    if (request.socket.destroyed) return
    const kind = caller.userId ? 'ofMembers' : 'ofStrangers'
    const answer = await fetchRequestHandler({
      req: incomingMessageToRequest(request, response, { maxBodySize: longestInput[kind] }),
      endpoint: '/trpc',
      router: appRouter,
      maxBatchSize,
      // Passwords are asked with by POST: proxies log addresses.
      allowMethodOverride: true,
      createContext: async () => ({
        ...resources,
        calls: new CallQueue(longestAnswer[kind], caller.userId ?? String(addressOf(request))),
        address: addressOf(request),
        language: request.headers['accept-language'],
        ...caller,
      }),
      onError: ({ error }) => {
        // One line: the log often lies on the same disk, and people try again and again.
        if (isDiskFull(error.cause)) console.error('The disk is full. People can only read and delete.')
        else if (error.code === 'INTERNAL_SERVER_ERROR') logError(error)
      },
    })
    await sendAnswer(request, response, answer)
  }

  const fileRoute = fileRoutes({
    database,
    files,
    maxMegabytes: settings.maxUploadMegabytes,
    ownerOf: fileOwnerOf,
    findShared(request, url) {
      const isSignedIn = async () => 'userId' in (await fileOwnerOf(request))
      return findSharedFile({ database, tickets: sharing.tickets, isSignedIn }, url)
    },
    findSharePage: (url) => findSharePage(database, url),
  })
  const blogSite = { database, sharing, publicOrigin }
  const ai = aiRoutes({ database, files, settings, userIdOf })
  const account = accountRoutes(accounts, addressOf)

  return [
    ['/trpc/', procedures],
    // People sign in to delete something when the disk is full.
    ['/api/auth/', (...visit) => withDiskReserve(() => account(...visit))],
    ['/api/file/', fileRoute],
    ['/api/blog/', blogRoutes(blogSite)],
    ['/api/rss/', accountFeedRoute(blogSite)],
    ['/api/import-upload/', importUploadRoute({ database, imports, userIdOf })],
    ['/api/secret-share/', secretRoute(database)],
    ['/api/v1/', otherSitesRoute({ database, sharing })],
    ['/api/app-runtime/', runtimeRoutes({ database, signInOf })],
    ['/api/extensions/data/', dataRoutes({ database, settings })],
    ['/api/ai/', ai],
    ['/api/chat/', ai],
    ['/desktop-auth/status', (_, response) => answerJson(response, 200, {})],
    ['/api/', (_, response) => answerMessage(response, 404, 'Not found')],
    ['/oauth/', deviceRoutes({ database, publicOrigin, signInOf, addressOf })],
    ['/docs/', documentationRoutes],
    ['/skills', skillsRoute(publicOrigin, appDocumentation)],
    ['/desktop-auth/', (_, response) => answerMessage(response, 404, 'Not found')],
  ]
}
