import { createServer, type IncomingMessage, type Server } from 'node:http'
import { Accounts } from './accounts/Accounts.ts'
import { acceptOlderAddresses } from './accounts/acceptOlderAddresses.ts'
import type { PasswordHashing } from './accounts/createAuth.ts'
import { finishDeletions } from './accounts/deleteAccount.ts'
import { sendMails } from './accounts/sendMails.ts'
import { archiveOldNotes } from './administration/archiveTask.ts'
import { applyProxy } from './administration/httpProxy.ts'
import { clearAwayConversations } from './agents/deleteConversations.ts'
import { endLostTurns } from './agents/endLostTurns.ts'
import { Relay } from './agents/relay/Relay.ts'
import { runningTurns } from './ai/chat/RunningTurns.ts'
import { NoteIndexer } from './ai/meaning/NoteIndexer.ts'
import { deleteOldExports } from './apps/keptExports.ts'
import { fillDiskReserve, withDiskReserve } from './database/diskReserve.ts'
import { openDatabase } from './database/openDatabase.ts'
import { clearAwayFiles } from './files/clearAwayFiles.ts'
import { FileStore } from './files/FileStore.ts'
import { answerMessage, endStalled, type Handler } from './http/answers.ts'
import { logError } from './http/logError.ts'
import { answerCors, isForeignWrite, originAdvice } from './http/origins.ts'
import { requestedUrl } from './http/requestedUrl.ts'
import { waitForTurn } from './http/waitForTurn.ts'
import { ImportRunner } from './imports/ImportRunner.ts'
import { passwordAttempts } from './publishing/AttemptLimit.ts'
import { BlogDomains } from './publishing/blog/BlogDomains.ts'
import { blogRedirect } from './publishing/blog/blogDomain.ts'
import { FileTickets } from './publishing/fileTickets.ts'
import { createRoutes } from './routes.ts'
import { readSecretKey } from './secretKey.ts'
import type { Settings } from './settings.ts'

/** Serves the API and, for all other paths, the client. Only tests bring a hashing of their own, a quick one. */
export async function createService(
  settings: Settings,
  page: Handler,
  hashing?: PasswordHashing,
): Promise<Server> {
  const database = openDatabase(settings.dataFolder)
  // First, since files may lie behind it.
  await applyProxy(database)
  const files = new FileStore(database, settings.dataFolder)
  await clearAwayFiles(database, files)
  const clearAwayAccounts = () => withDiskReserve(() => finishDeletions(database, files)).catch(console.error)
  clearAwayAccounts()
  const clearAwayDeleted = () =>
    withDiskReserve(() => clearAwayConversations(database, files)).catch(console.error)
  clearAwayDeleted()
  const accounts = new Accounts(database, settings, hashing)
  // Creates the accounts' tables.
  await accounts.auth
  await acceptOlderAddresses(database, settings)
  const imports = new ImportRunner({ database, files, settings })
  imports.start()
  const indexer = new NoteIndexer({ database, settings })
  indexer.start()
  const stopMails = settings.mail && sendMails(database, settings.mail)
  const secretKey = readSecretKey(settings.dataFolder)
  const sharing = {
    tickets: new FileTickets(secretKey),
    attempts: passwordAttempts(),
    domains: new BlogDomains(new URL(settings.publicOrigin).hostname, secretKey),
  }
  const relay = new Relay(database, secretKey)
  const chores = [
    setInterval(() => {
      fillDiskReserve(settings.dataFolder)
      clearAwayFiles(database, files).catch(console.error)
      clearAwayAccounts()
      withDiskReserve(() => deleteOldExports(database)).catch(console.error)
      clearAwayDeleted()
    }, 3_600_000),
    setInterval(() => endLostTurns({ database, relay }).catch(console.error), 10_000),
    setInterval(() => archiveOldNotes(database).catch(console.error), 600_000),
  ]
  const routes = createRoutes({ database, accounts, files, imports, settings, sharing, relay })

  // Batched queries have long URLs, and a film takes hours over a slow line.
  const limits = {
    maxHeaderSize: 1_048_576,
    requestTimeout: 86_400_000,
    // Proxies use a connection again within a minute. If it were closed by then, their next request would fail.
    keepAliveTimeout: 75_000,
    // Some programs offer HTTP/2 with every request, and expect a usual answer.
    shouldUpgradeCallback: ({ headers }: IncomingMessage) => headers.upgrade?.toLowerCase() === 'websocket',
  }
  let isAdvised = false
  const server = createServer(limits, async (request, response) => {
    if (!(await waitForTurn(request, response))) return
    try {
      const url = requestedUrl(request)
      if (!url) return answerMessage(response, 400, 'This address cannot be read')
      // Libraries can't represent it, and would fail.
      if (request.method === 'TRACE') return answerMessage(response, 405, 'Not allowed')
      // Files lie on the disk. People pause films, and long uploads must survive a tunnel.
      if (!/^\/api\/(?:file|import-upload)\//.test(url.pathname)) endStalled(request, response)
      const handler = routes.find(([prefix]) => `${url.pathname}/`.startsWith(prefix))?.[1]
      if (!handler) {
        const location = await blogRedirect(database, settings.publicOrigin, url, request.headers.host)
        // Not for good: people may take a former name back.
        if (location) return response.writeHead(302, { location }).end()
        // Prevents clickjacking.
        response.setHeader('content-security-policy', "frame-ancestors 'self'")
        return await page(request, response, url)
      }
      // Responses must not stay readable in the browser's cache after signing out.
      response.setHeader('cache-control', 'no-store')
      if (answerCors(request, response, url, settings)) return
      if (isForeignWrite(request, url, settings)) {
        const advice = originAdvice(request, settings)
        if (advice && !isAdvised) console.warn(advice)
        isAdvised ||= advice !== undefined
        return answerMessage(response, 403, 'This page may not write to the service')
      }
      await handler(request, response, url)
    } catch (error) {
      logError(error)
      if (response.headersSent) response.destroy()
      else answerMessage(response, 500, 'The service failed. Please try again.')
    }
  })
  server.on('upgrade', (request, socket, head) => {
    relay.accept(request, socket, head).catch((error) => {
      logError(error)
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
    for (const chore of chores) clearInterval(chore)
    await imports.stop()
    await indexer.stop()
    await stopMails?.()
    await runningTurns.stopAll()
    await database.destroy()
    // Another service can open the folder now.
    server.emit('released')
  })
  return server
}
