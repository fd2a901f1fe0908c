import { createServer, type IncomingMessage, type Server } from 'node:http'
import { fetchRequestHandler } from '@trpc/server/adapters/fetch'
import { incomingMessageToRequest } from '@trpc/server/adapters/node-http'
import { Accounts } from './accounts/Accounts.ts'
import { accountRoutes } from './accounts/accountRoutes.ts'
import { currentSession, currentUser } from './accounts/currentUser.ts'
import { archiveOldNotes } from './administration/archiveTask.ts'
import { applyProxy } from './administration/httpProxy.ts'
import { endLostTurns } from './agents/endLostTurns.ts'
import { Relay } from './agents/relay/Relay.ts'
import { aiRoutes } from './ai/aiRoutes.ts'
import { NoteIndexer } from './ai/meaning/NoteIndexer.ts'
import { dataRoutes } from './apps/data/dataRoutes.ts'
import { documentationRoutes } from './apps/documentation/documentationRoutes.ts'
import { deleteOldExports } from './apps/removeApp.ts'
import { runtimeRoutes } from './apps/runtimeRoutes.ts'
import { CallQueue } from './CallQueue.ts'
import { fillDiskReserve } from './database/diskReserve.ts'
import { openDatabase } from './database/openDatabase.ts'
import { clearAwayFiles } from './files/clearAwayFiles.ts'
import { FileStore } from './files/FileStore.ts'
import { fileRoutes } from './files/fileRoutes.ts'
import { answerJson, answerMessage, type Handler } from './http/answers.ts'
import { clientAddress } from './http/clientAddress.ts'
import { answerCors, isForeignWrite } from './http/origins.ts'
import { requestedUrl } from './http/requestedUrl.ts'
import { sendAnswer } from './http/sendAnswer.ts'
import { ImportRunner } from './imports/ImportRunner.ts'
import { importUploadRoute } from './imports/importUploads.ts'
import { passwordAttempts } from './publishing/AttemptLimit.ts'
import { BlogDomains } from './publishing/blog/BlogDomains.ts'
import { blogPathOfHost } from './publishing/blog/blogDomain.ts'
import { accountFeedRoute, blogRoutes } from './publishing/blog/blogRoutes.ts'
import { FileTickets } from './publishing/fileTickets.ts'
import { otherSitesRoute } from './publishing/hub/otherSitesRoute.ts'
import { secretRoute } from './publishing/secrets/secretRoute.ts'
import { readShareKey } from './publishing/shareKey.ts'
import { appRouter } from './router.ts'
import type { Settings } from './settings.ts'
import { type TokenUser, tokenUser } from './tokens/agentTokens.ts'
import { deviceRoutes } from './tokens/deviceRoutes.ts'
import { skillsRoute } from './tokens/skillsRoute.ts'

/** Bytes. Without a limit, a single request fills the memory of the service. */
const longestInput = { ofMembers: 32_000_000, ofStrangers: 1_000_000 }

/** Calls in one request. Clients send up to 100. */
const maxBatchSize = 150

/** Serves the API and, for all other paths, the client. */
export async function createService(settings: Settings, page: Handler): Promise<Server> {
  const database = openDatabase(settings.dataFolder)
  const files = new FileStore(database, settings.dataFolder)
  await clearAwayFiles(database, files)
  const clearing = setInterval(() => {
    fillDiskReserve(settings.dataFolder)
    clearAwayFiles(database, files).catch(console.error)
    deleteOldExports(database).catch(console.error)
  }, 3_600_000)
  const accounts = new Accounts(database, settings)
  // Creates the accounts' tables.
  await accounts.auth
  await applyProxy(database)
  const imports = new ImportRunner({ database, files, settings })
  imports.start()
  const indexer = new NoteIndexer({ database, settings })
  indexer.start()
  const shareKey = readShareKey(settings.dataFolder)
  const sharing = {
    tickets: new FileTickets(shareKey),
    attempts: passwordAttempts(),
    domains: new BlogDomains(new URL(settings.publicOrigin).hostname, shareKey),
  }
  const relay = new Relay(database, shareKey)
  const ending = setInterval(() => endLostTurns({ database, relay }).catch(console.error), 10_000)
  const archiving = setInterval(() => archiveOldNotes(database).catch(console.error), 600_000)
  const blogSite = { database, sharing, publicOrigin: settings.publicOrigin }

  const addressOf = clientAddress(settings)
  const userIdOf = async (request: IncomingMessage) => (await currentUser(accounts, request))?.id

  /** Authenticates by access token, else by session. An invalid token is rejected even with a valid session. */
  async function callerOf(request: IncomingMessage): Promise<Partial<TokenUser> & { signInId?: string }> {
    const program = await tokenUser(database, request)
    if (program !== undefined) return program ?? {}
    const signIn = await currentSession(accounts, request)
    return { userId: signIn?.user.id, signInId: signIn?.session.id }
  }

  /** Returns the user whose files the request may read or change. */
  async function fileOwnerOf(request: IncomingMessage) {
    const { userId, scopes } = await callerOf(request)
    const needed = request.method === 'GET' || request.method === 'HEAD' ? 'note:read' : 'note:write'
    return !scopes || scopes.includes(needed) ? userId : undefined
  }

  const procedures: Handler = async (request, response) => {
    const caller = await callerOf(request)
    // Nobody would end the answer to a client that has left meanwhile.
    if (request.socket.destroyed) return
    const maxBodySize = caller.userId ? longestInput.ofMembers : longestInput.ofStrangers
    const answer = await fetchRequestHandler({
      req: incomingMessageToRequest(request, response, { maxBodySize }),
      endpoint: '/trpc',
      router: appRouter,
      maxBatchSize,
      createContext: async () => ({
        database,
        accounts,
        files,
        imports,
        sharing,
        settings,
        relay,
        calls: new CallQueue(),
        address: addressOf(request),
        language: request.headers['accept-language'],
        ...caller,
      }),
      onError: ({ error }) => {
        if (error.code === 'INTERNAL_SERVER_ERROR') console.error(error)
      },
    })
    await sendAnswer(request, response, answer)
  }

  const ai = aiRoutes({ database, files, settings, userIdOf })

  const routes: [prefix: string, handler: Handler][] = [
    ['/trpc/', procedures],
    ['/api/auth/', accountRoutes(accounts, addressOf)],
    [
      '/api/file/',
      fileRoutes({
        database,
        files,
        maxMegabytes: settings.maxUploadMegabytes,
        userIdOf: fileOwnerOf,
        tickets: sharing.tickets,
      }),
    ],
    ['/api/blog/', blogRoutes(blogSite)],
    ['/api/rss/', accountFeedRoute(blogSite)],
    ['/api/import-upload/', importUploadRoute({ database, imports, userIdOf })],
    ['/api/secret-share/', secretRoute(database)],
    ['/api/v1/', otherSitesRoute({ database, sharing })],
    ['/api/app-runtime/', runtimeRoutes({ database, userIdOf })],
    ['/api/extensions/data/', dataRoutes({ database, settings })],
    ['/api/ai/', ai],
    ['/api/chat/', ai],
    ['/desktop-auth/status', (_, response) => answerJson(response, 200, {})],
    ['/api/', (_, response) => answerMessage(response, 404, 'Not found')],
    ['/oauth/', deviceRoutes({ database, publicOrigin: settings.publicOrigin, userIdOf, addressOf })],
    ['/docs/', documentationRoutes],
    ['/skills', skillsRoute(settings.publicOrigin)],
    ['/desktop-auth/', (_, response) => answerMessage(response, 404, 'Not found')],
  ]

  // Batched queries have long URLs, and large uploads can take an hour.
  const limits = {
    maxHeaderSize: 1_048_576,
    requestTimeout: 3_600_000,
    // Some programs offer HTTP/2 with every request, and expect a usual answer.
    shouldUpgradeCallback: ({ headers }: IncomingMessage) => headers.upgrade?.toLowerCase() === 'websocket',
  }
  const server = createServer(limits, async (request, response) => {
    try {
      const url = requestedUrl(request)
      if (!url) return answerMessage(response, 400, 'This address cannot be read')
      const handler = routes.find(([prefix]) => `${url.pathname}/`.startsWith(prefix))?.[1]
      if (!handler) {
        const blog = url.pathname === '/' && (await blogPathOfHost(database, request.headers.host))
        if (blog) return response.writeHead(302, { location: blog }).end()
        // Prevents clickjacking.
        response.setHeader('content-security-policy', "frame-ancestors 'self'")
        return await page(request, response, url)
      }
      // Responses must not stay readable in the browser's cache after signing out.
      response.setHeader('cache-control', 'no-store')
      if (answerCors(request, response, url, settings)) return
      if (isForeignWrite(request, url, settings)) {
        return answerMessage(response, 403, 'This page may not write to the service')
      }
      await handler(request, response, url)
    } catch (error) {
      console.error(error)
      if (response.headersSent) response.destroy()
      else answerMessage(response, 500, 'The service failed. Please try again.')
    }
  })
  server.on('upgrade', (request, socket, head) => {
    relay.accept(request, socket, head).catch((error) => {
      console.error(error)
      socket.destroy()
    })
  })
  // Open sockets would keep the server from closing.
  const close = server.close.bind(server)
  server.close = (done) => {
    relay.end()
    return close(done)
  }
  server.once('close', async () => {
    clearInterval(clearing)
    clearInterval(ending)
    clearInterval(archiving)
    await imports.stop()
    await indexer.stop()
    await database.destroy()
    // Another service can open the folder now.
    server.emit('released')
  })
  return server
}
