import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect, test } from 'vitest'
import { testPackage } from '../../samples/testApp.ts'
import { installApp } from '../apps/installations.ts'
import { publishRelease } from '../apps/releases/publishRelease.ts'
import { openDatabase } from '../database/openDatabase.ts'
import { authenticatorCode } from '../testAuthenticator.ts'
import { copyNote } from '../testCopies.ts'
import { startService, type Visitor } from '../testService.ts'

const service = await startService()

const call = async (visitor: Visitor, procedure: string, input: object) => {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

/** The tables with a value that contains one of these texts. */
function tablesWith(texts: string[]): string[] {
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'), { readOnly: true })
  const tables = database.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all()
  const found = tables.filter(({ name }) => {
    const rows = JSON.stringify(database.prepare(`SELECT * FROM "${name}"`).all())
    return texts.some((text) => rows.includes(text))
  })
  database.close()
  return found.map(({ name }) => String(name))
}

test('a deleted account leaves nothing behind, and takes nothing of others along', async () => {
  const email = 'leaving@example.com'
  const user = await service.visitor().signUp(email)
  const other = await service.visitor().signUp('staying@example.com')
  const { user: profile } = await (await user.fetch('/api/auth/profile')).json()
  const database = openDatabase(service.dataFolder)
  const { releaseId } = await publishRelease(database, testPackage())
  const consent = { target: 'web' as const, optionalCapabilities: [], networkDomains: [] }
  await installApp(database, profile.id, { releaseId, targetConsents: [consent] })
  await database.destroy()

  for (const visitor of [user, other]) {
    const { id } = await call(visitor, 'note.create', { content: 'Beans #garden\n\n- [ ] water' })
    await call(visitor, 'note.update', { id, baseVersion: 1, content: 'Beans #garden/beds' })
    await call(visitor, 'config.set', { key: 'theme', value: 'dark' })
    await call(visitor, 'appContribution.setPreference', {
      target: 'web',
      surface: 'sidebar',
      order: ['host:notes'],
      collapsed: [],
    })
    await call(visitor, 'bugReport.create', { message: 'It broke' })
    const wish = { title: 'More beans', description: 'And more peas', category: 'OTHER' }
    const { id: featureRequestId } = await call(visitor, 'featureRequest.create', wish)
    await call(visitor, 'featureRequest.comments.create', { featureRequestId, body: 'Please!' })
    const form = new FormData()
    form.append('file', new File(['content'], 'a.txt'))
    expect((await visitor.fetch('/api/file/upload', { method: 'POST', body: form })).ok).toBe(true)
  }
  await user.post('/api/auth/request-password-reset', {
    email,
    redirectTo: `${service.origin}/reset-password`,
  })
  const twoFactor = { password: 'correct horse', issuer: 'Quenzo' }
  const { totpURI } = await (await user.post('/api/auth/two-factor/enable', twoFactor)).json()
  await user.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  expect(tablesWith([profile.id, email]).length).toBeGreaterThan(8)

  expect(await call(user, 'account.delete', { confirmationEmail: 'staying@example.com' })).toBe(
    'EMAIL_CONFIRMATION_MISMATCH',
  )
  await call(user, 'account.delete', { confirmationEmail: email })
  await expect.poll(() => tablesWith([profile.id, email])).toEqual(['deletedAccount'])
  await expect.poll(uploads).toHaveLength(1)
  expect(tablesWith(['staying@example.com'])).not.toEqual([])
  expect((await user.fetch('/api/auth/profile')).status).toBe(401)
})

test('when the service ends in the middle, it deletes the rest of the account at its next start', async () => {
  const email = 'large@example.com'
  const user = await service.visitor().signUp(email)
  const { user: profile } = await (await user.fetch('/api/auth/profile')).json()
  const { id } = await call(user, 'note.create', { content: 'Beans' })
  const database = openDatabase(service.dataFolder)
  await copyNote(database, id, 3000)
  const countNotes = async () => {
    const notes = database.selectFrom('note').select('id').where('ownerId', '=', profile.id)
    return (await notes.execute()).length
  }

  await call(user, 'account.delete', { confirmationEmail: email })
  await service.restart()
  expect(await countNotes()).toBeGreaterThan(0)
  await expect.poll(() => tablesWith([profile.id, email])).toEqual(['deletedAccount'])
  await database.destroy()
})

/** The files of people on the disk. */
const uploads = () => readdirSync(join(service.dataFolder, 'files')).filter((name) => name.endsWith('.txt'))

/** Begins to upload a file. Returns a function that sends the rest. */
async function beginUpload(visitor: Visitor) {
  const { readable, writable } = new TransformStream<Uint8Array, Uint8Array>()
  const writer = writable.getWriter()
  const write = (text: string) => writer.write(new TextEncoder().encode(text))
  const init = { method: 'POST', body: readable, duplex: 'half' }
  const headers = { 'content-type': 'multipart/form-data; boundary=part' }
  const response = visitor.fetch('/api/file/upload', { ...init, headers })
  await write('--part\r\ncontent-disposition: form-data; name="file"; filename="a.txt"\r\n\r\nBeans')
  const arriving = join(service.dataFolder, 'files', 'arriving')
  await expect.poll(() => readdirSync(arriving)).toHaveLength(1)
  return async () => {
    await write('\r\n--part--\r\n')
    await writer.close()
    return response
  }
}

test('a file that was on its way when its account was deleted goes too', async () => {
  const before = uploads().length
  const user = await service.visitor().signUp('hasty@example.com')
  const { user: profile } = await (await user.fetch('/api/auth/profile')).json()
  const endUpload = await beginUpload(user)
  await call(user, 'account.delete', { confirmationEmail: 'hasty@example.com' })
  expect((await endUpload()).status).toBe(200)
  expect(tablesWith([profile.id])).toEqual(['file', 'deletedAccount'])

  const database = openDatabase(service.dataFolder)
  await database.updateTable('deletedAccount').set({ deletedAt: 0 }).execute()
  await database.destroy()
  await service.restart()
  await expect.poll(() => tablesWith([profile.id])).toEqual([])
  expect(uploads()).toHaveLength(before)
})

test('a user ID belongs to one person, who may keep it', async () => {
  const ada = await service.visitor().signUp('ada@example.com')
  const bob = await service.visitor().signUp('bob@example.com')
  const names = { name: ' Ada ', username: 'ada_l' }
  expect(await call(ada, 'account.updateProfile', names)).toEqual({ name: 'Ada', username: 'ada_l' })
  expect(await call(ada, 'account.updateProfile', names)).toEqual({ name: 'Ada', username: 'ada_l' })
  expect(await call(bob, 'account.updateProfile', names)).toBe('USERNAME_TAKEN')
  expect(await call(bob, 'account.updateProfile', { name: 'x'.repeat(10_000), username: 'bob' })).toMatch(
    /at most 80/,
  )
  expect(await call(bob, 'account.updateProfile', { name: 'Bob', username: 'b😀b' })).toMatch(/3 to 40/)
})
