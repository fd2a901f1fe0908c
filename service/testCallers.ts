import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { afterAll } from 'vitest'
import type { TokenScope } from '../src/contracts/tokens/agentToken.ts'
import { Accounts } from './accounts/Accounts.ts'
import { Relay } from './agents/relay/Relay.ts'
import { openDatabase } from './database/openDatabase.ts'
import { FileStore } from './files/FileStore.ts'
import { ImportRunner } from './imports/ImportRunner.ts'
import { passwordAttempts } from './publishing/AttemptLimit.ts'
import { BlogDomains } from './publishing/blog/BlogDomains.ts'
import { FileTickets } from './publishing/fileTickets.ts'
import { appRouter } from './router.ts'
import { createCallerFactory } from './rpc.ts'
import { readSecretKey } from './secretKey.ts'
import { readSettings } from './settings.ts'

/** The procedures as signed-in people call them, on a data folder of its own, until the test file ends. */
export function startCallers() {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-callers-'))
  const database = openDatabase(folder)
  const files = new FileStore(database, folder)
  const settings = { ...readSettings({}), dataFolder: folder }
  const accounts = new Accounts(database, settings)
  const imports = new ImportRunner({ database, files, settings })
  afterAll(async () => {
    relay.end()
    await imports.stop()
    await database.destroy()
    rmSync(folder, { recursive: true })
  })
  const createCaller = createCallerFactory(appRouter)
  const sharing = {
    tickets: new FileTickets(readSecretKey(folder)),
    attempts: passwordAttempts(),
    domains: new BlogDomains('blogs.example.com', readSecretKey(folder)),
  }
  const relay = new Relay(database, readSecretKey(folder))
  /** With `scopes`, it calls as a token does. */
  const as = (userId?: string, scopes?: readonly TokenScope[]) =>
    createCaller({ database, accounts, files, imports, sharing, settings, relay, userId, scopes })

  return {
    database,
    files,
    relay,
    as,
    /** A user with an account, for procedures that read names. */
    async signUp(name: string) {
      const account = { name, email: `${name}@example.com`, password: 'correct horse' }
      const { user } = await (await accounts.auth).api.signUpEmail({ body: account })
      return as(user.id)
    },
    /** Stores a file as an upload does. Returns its id and its path on disk. */
    async upload(ownerId: string, name: string) {
      const storedAs = await files.save(Readable.from(['content']), name)
      await database
        .insertInto('file')
        .values({
          id: name,
          ownerId,
          noteId: null,
          position: 0,
          name,
          storedAs,
          mime: 'text/plain',
          size: 7,
          metadataJson: '{}',
          createdAt: Date.now(),
        })
        .execute()
      return join(folder, 'files', storedAs)
    },
  }
}
