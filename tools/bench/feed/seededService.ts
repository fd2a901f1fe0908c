import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createService } from '../../../service/createService.ts'
import { type Database, openDatabase } from '../../../service/database/openDatabase.ts'
import { pageFiles } from '../../../service/http/pageFiles.ts'
import { createNote } from '../../../service/notes/saveNote.ts'
import { endOnboarding } from '../../../service/onboarding/onboarding.ts'
import { readSettings } from '../../../service/settings.ts'

const port = 4309
const address = `http://localhost:${port}`
const account = { email: 'ann@example.com', password: 'correct horse', name: 'Ann' }

/** Milliseconds: five notes a day. */
const betweenNotes = (24 * 60 * 60 * 1000) / 5

const ask = (path: string, data: object) =>
  fetch(`${address}/api/auth/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Origin: address },
    body: JSON.stringify(data),
  })

type AddMore = (database: Database, userId: string, dataFolder: string) => Promise<void>

/** Starts the service with the built client and one user who has these notes, and what `addMore` adds. */
export async function seededService(texts: string[], addMore?: AddMore) {
  const dataFolder = mkdtempSync(join(tmpdir(), 'quenzo-bench-'))
  const settings = {
    ...readSettings({}),
    port,
    dataFolder,
    publicOrigin: address,
    signInsPerMinute: 0,
    hasDemoModel: true,
  }
  const server = await createService(settings, pageFiles('dist', address))
  await new Promise<void>((resolve) => server.listen(port, resolve))
  const { user } = await (await ask('sign-up/email', account)).json()
  const database = openDatabase(dataFolder)
  // It would cover the page.
  await endOnboarding({ database, userId: user.id }, 'complete')
  for (const [index, content] of texts.entries()) {
    const { id } = await createNote(database, user.id, { type: 'QUENZ', content })
    const createdAt = Date.now() - (texts.length - index) * betweenNotes
    await database.updateTable('note').set({ createdAt }).where('id', '=', id).execute()
  }
  await addMore?.(database, user.id, dataFolder)
  await database.destroy()

  return {
    address,
    account,
    close() {
      server.close()
      server.closeAllConnections()
      rmSync(dataFolder, { recursive: true, force: true })
    },
  }
}
