import { once } from 'node:events'
import { createServer, type IncomingMessage } from 'node:http'
import { strToU8 } from 'fflate'
import { sql } from 'kysely'
import { expect, onTestFinished, test } from 'vitest'
import { testApp, testPackage } from '../../../samples/testApp.ts'
import type { Capability } from '../../../src/contracts/apps/vocabulary.ts'
import { createSecretShare, revealSecretShare } from '../../publishing/secrets/secretShares.ts'
import { startCallers } from '../../testCallers.ts'
import { fillDisk } from '../../testFullDisk.ts'
import { setAppEnabled } from '../installations.ts'
import { deleteOldExports } from '../keptExports.ts'
import { runtimeRoutes } from '../runtimeRoutes.ts'
import { listRelease, withdrawApp } from './listRelease.ts'
import { reviewRelease } from './reviewRelease.ts'

const { as, signUp, database } = startCallers()
const appId = 'org.example.beans'
const consent = { target: 'web' as const, optionalCapabilities: [], networkDomains: [] }

/** A release as the marketplace gets it. */
const offer = async (changes: object = {}) =>
  listRelease(database, await reviewRelease(database, testPackage(changes)))

const installed = async (user: ReturnType<typeof as>, ...appIds: string[]) => {
  const [summary] = await user.appInstallation.summaries({ appIds: appIds.length > 0 ? appIds : [appId] })
  return summary
}

test('a faulty package is refused with all its faults at once', async () => {
  await offer({ appId: 'org.example.known' })
  const faulty = testPackage(
    {
      appId: 'org.example.known',
      source: { ...testApp.source, repository: 'https://example.com/copy' },
      ui: { ...testApp.ui, customViews: [{ id: 'a', entry: 'views/a.html' }] },
      license: undefined,
    },
    'postMessage(1)',
    [
      { path: 'views/a.html', content: strToU8('<html><meta http-equiv="Content-Security-Policy"></html>') },
      {
        path: 'locales/en.json',
        content: strToU8(
          JSON.stringify({ name: 'a'.repeat(121), title: '\u200b\u3164', summary: 'a', description: 'a' }),
        ),
      },
    ],
  )
  const [artifact] = faulty.artifacts
  const review = reviewRelease(database, {
    ...faulty,
    archives: faulty.archives.filter(({ kind }) => kind !== 'LICENSE'),
    artifacts: [{ ...artifact, sha256: '0'.repeat(64) }],
  })
  const message = await review.then(
    () => '',
    (error: Error) => error.message,
  )
  expect(message.split('\n')).toEqual([
    expect.stringContaining('manifest.license'),
    expect.stringContaining('archives: '),
    'archives: missing LICENSE archive',
    'The bundle for web does not match its digest',
    'The page views/a.html brings a policy or a redirect of its own',
    "The App's name for en is empty, longer than 120 characters or misleading",
    'The title "title" for en is empty, longer than 120 characters or misleading',
    expect.stringContaining('belongs to https://example.org/beans'),
    expect.stringContaining('1.0.0 is already listed'),
  ])
})

test('an App of ours, or of somebody else, cannot be replaced by a stranger', async () => {
  await expect(offer({ appId: 'cloud.quenzo.vault' })).rejects.toThrow('Only our own Apps')
})

test('people read about an App in their language, and comment under their name', async () => {
  const locales = { default: 'en', supported: ['en', 'zh-CN'] }
  const texts = { name: '豆子', summary: '数豆子', description: '# 豆子' }
  const release = testPackage({ appId: 'org.example.words', locales }, undefined, [
    { path: 'locales/en.json', content: strToU8('{"name":"Beans","summary":"a","description":"b"}') },
    { path: 'locales/zh-CN.json', content: strToU8(JSON.stringify(texts)) },
  ])
  await listRelease(database, await reviewRelease(database, release))
  const ann = await signUp('ann')
  const detail = (locale: string) => ann.appMarketplace.detail({ appId: 'org.example.words', locale })
  expect(await detail('zh')).toMatchObject({
    ...texts,
    publisher: { displayName: 'example.org/beans', official: false },
  })
  expect(await detail('fr')).toMatchObject({ name: 'Beans', direction: 'ltr', source: { license: 'MIT' } })
  const found = await ann.appMarketplace.list({ locale: 'zh', query: ' 数豆子 ' })
  expect(found.items).toMatchObject([{ appId: 'org.example.words' }])

  const tasty = await ann.appMarketplace.comments.create({ appId: 'org.example.words', body: ' Tasty ' })
  await ann.appMarketplace.comments.create({ appId: 'org.example.words', body: 'Still tasty' })
  const correction = { commentId: tasty.id, body: 'Tasty!' }
  await ann.appMarketplace.comments.update(correction)
  // Sent again, as the answers were lost.
  const again = await ann.appMarketplace.comments.create({ appId: 'org.example.words', body: 'Tasty' })
  expect(again).toEqual({ ...tasty, body: 'Tasty!' })
  await expect(as('reader').appMarketplace.comments.update(correction)).rejects.toThrow('does not exist')
  const page = await ann.appMarketplace.comments.list({ appId: 'org.example.words', limit: 1 })
  expect(page.items).toMatchObject([{ authorName: 'ann', body: 'Still tasty' }])
  const next = await ann.appMarketplace.comments.list({ appId: 'org.example.words', cursor: page.nextCursor })
  expect(next).toMatchObject({ items: [{ body: 'Tasty!' }] })
  expect(next.nextCursor).toBeUndefined()
  expect((await detail('en')).stats.commentCount).toBe(2)

  await database.updateTable('user').set({ name: 'annie@old.example' }).where('name', '=', 'ann').execute()
  const { items } = await ann.appMarketplace.comments.list({ appId: 'org.example.words' })
  expect(items.map(({ authorName }) => authorName)).toEqual(['annie', 'annie'])
})

test('one person can write 200 comments on an App, and all together any number', async () => {
  const appId = 'org.example.discussed'
  await offer({ appId })
  const [bea, cid] = [await signUp('bea'), await signUp('cid')]
  const { comments } = bea.appMarketplace
  for (let count = 0; count < 200; count++) await comments.create({ appId, body: `Tasty ${count}` })
  await expect(comments.create({ appId, body: 'Tasty' })).rejects.toThrow(/too much here\.$/)
  await database
    .updateTable('appComment')
    .set({ body: 'x'.repeat(30_000) })
    .execute()
  await cid.appMarketplace.comments.create({ appId, body: 'Tasty' })
})

test('the list goes on behind the last App, and leaves out what does not run here', async () => {
  await offer({ appId: 'org.example.desktop', targets: { web: testApp.targets.web } })
  const { list } = as('reader').appMarketplace
  const first = await list({ target: 'web', limit: 2 })
  const rest = await list({ target: 'web', cursor: first.nextCursor })
  const all = await list({})
  expect([...first.items, ...rest.items]).toEqual(all.items)
  expect(await list({ target: 'ios' })).toEqual({ items: [] })
})

test('an update waits if it asks for more, and what it already had needs no new consent', async () => {
  const [one, cid] = [await offer(), as('cid')]
  const optional: Capability[] = ['ai:generate', 'secrets:own:read']
  await cid.appInstallation.install({
    releaseId: one.releaseId,
    targetConsents: [{ ...consent, optionalCapabilities: optional }],
  })
  const { installationId = '' } = (await installed(cid)) ?? {}

  const two = await offer({ version: '1.1.0' })
  expect(await cid.appInstallation.syncUpdates()).toEqual([{ installationId, releaseId: two.releaseId }])
  // The release that somebody has can get other grants, although a newer one is listed.
  await cid.appInstallation.install({
    releaseId: one.releaseId,
    targetConsents: [{ ...consent, optionalCapabilities: optional.slice(0, 1) }],
  })
  const stage = (releaseId: string) => cid.appInstallation.stageUpgrade({ installationId, releaseId })
  expect(await stage(two.releaseId)).toEqual({ requiresConfirmation: false })
  expect(await installed(cid)).toMatchObject({ activeVersion: '1.1.0', pendingReleaseId: '' })
  const readConsents = async () => {
    const { consentsJson } = await database
      .selectFrom('appInstallation')
      .select('consentsJson')
      .where('id', '=', installationId)
      .executeTakeFirstOrThrow()
    return JSON.parse(consentsJson)
  }
  expect(await readConsents()).toEqual([{ ...consent, optionalCapabilities: optional.slice(0, 1) }])

  const { required, optional: offered } = testApp.permissions
  const permissions = { required: [...required, 'notes:create'], optional: offered }
  const tooNew = { web: { ...testApp.targets.web, minHostVersion: '9.0.0' } }
  const unfit = await offer({ version: '1.1.1', targets: tooNew })
  expect(await cid.appInstallation.syncUpdates()).toEqual([])
  await expect(stage(unfit.releaseId)).rejects.toThrow('does not run here')
  const three = await offer({ version: '1.2.0', permissions })
  await expect(stage(two.releaseId)).resolves.toEqual({ requiresConfirmation: false })
  expect(await stage(three.releaseId)).toEqual({ requiresConfirmation: true })
  expect(await installed(cid)).toMatchObject({ activeVersion: '1.1.0', pendingReleaseId: three.releaseId })
  expect(await cid.appInstallation.syncUpdates()).toEqual([])
  const confirm = { installationId, targetConsents: [consent] }
  await expect(cid.appInstallation.confirmUpgrade({ ...confirm, releaseId: two.releaseId })).rejects.toThrow(
    'A newer version',
  )
  // One more comes out while the user reads. They read about that one, and the first answer gets lost.
  const four = await offer({ version: '1.3.0', permissions })
  for (const releaseId of [four.releaseId, four.releaseId]) {
    await cid.appInstallation.confirmUpgrade({ ...confirm, releaseId })
    expect(await installed(cid)).toMatchObject({ activeVersion: '1.3.0', pendingReleaseId: '' })
  }
  await expect(
    cid.appInstallation.install({ releaseId: one.releaseId, targetConsents: [consent] }),
  ).rejects.toThrow('A newer version')
})

test('people who remove an App get all their data, also when the first answer was lost', async () => {
  const dan = as('dan')
  const { releaseId } = await offer({ appId: 'org.example.leaving' })
  await dan.appInstallation.install({ releaseId, targetConsents: [consent] })
  const { installationId = '' } = (await installed(dan, 'org.example.leaving')) ?? {}
  const times = { createdAt: 1, updatedAt: 1, trashedAt: null }
  const entity = { id: 'one', installationId, typeKey: 'bean', version: 1, ...times, size: 1 }
  await database
    .insertInto('appEntity')
    .values({ ...entity, dataJson: '{"name":"Runner"}' })
    .execute()
  const file = { id: 'two', installationId, entityId: 'one', name: 'a.txt', mime: 'text/plain', createdAt: 1 }
  await database
    .insertInto('appAsset')
    .values({ ...file, size: 5, content: strToU8('beans') })
    .execute()
  expect(await dan.appInstallation.usage({ installationId })).toEqual({
    entityCount: 1,
    assetCount: 1,
    trashedEntityCount: 0,
    totalBytes: 6,
  })

  const leave = () => dan.appInstallation.uninstall({ installationId, mode: 'export-delete' })
  const taken = await leave()
  expect(taken.export).toMatchObject({
    records: [{ typeKey: 'bean', data: { name: 'Runner' } }],
    files: [{ name: 'a.txt', contentBase64: btoa('beans') }],
  })
  expect(await leave()).toEqual(taken)
  await expect(
    as('eve').appInstallation.uninstall({ installationId, mode: 'export-delete' }),
  ).rejects.toThrow('not installed')
  expect(await database.selectFrom('appEntity').select('id').execute()).toEqual([])

  await database.updateTable('appExport').set({ expiresAt: Date.now() }).execute()
  await expect(leave()).rejects.toThrow('not installed')
  await deleteOldExports(database)
  expect(await database.selectFrom('appExport').select('ownerId').execute()).toEqual([])
})

test('on a full disk, an App can be deleted, but leaves the reserve to other deletions', async () => {
  const hal = as('hal')
  const { releaseId } = await offer({ appId: 'org.example.large' })
  await hal.appInstallation.install({ releaseId, targetConsents: [consent] })
  const { installationId = '' } = (await installed(hal, 'org.example.large')) ?? {}
  fillDisk()
  await expect(hal.appInstallation.uninstall({ installationId, mode: 'export-delete' })).rejects.toThrow(
    'disk is full',
  )
  expect(await installed(hal, 'org.example.large')).toMatchObject({ state: 'ENABLED' })
  await hal.appInstallation.uninstall({ installationId, mode: 'delete' })
  expect(await installed(hal, 'org.example.large')).toBeUndefined()
})

test('much data comes as a file, to nobody but its owner', async () => {
  const ida = as('ida')
  const { releaseId } = await offer({ appId: 'org.example.full' })
  await ida.appInstallation.install({ releaseId, targetConsents: [consent] })
  const { installationId = '' } = (await installed(ida, 'org.example.full')) ?? {}
  const of = { installationId, createdAt: 1 }
  const entity = { ...of, typeKey: 'bean', version: 1, updatedAt: 1, trashedAt: null, size: 1 }
  const records = Array.from({ length: 9000 }, (_, id) => ({ ...entity, id: `full ${id}`, dataJson: '{}' }))
  await database.insertInto('appEntity').values(records.slice(0, 3000)).execute()
  await database.insertInto('appEntity').values(records.slice(3000, 6000)).execute()
  await database.insertInto('appEntity').values(records.slice(6000)).execute()
  const file = { ...of, entityId: 'full 0', name: 'a', mime: 'image/png', size: 5_000_000 }
  for (const id of ['full a', 'full b']) {
    const content = new Uint8Array(file.size).fill(7)
    await database
      .insertInto('appAsset')
      .values({ ...file, id, content })
      .execute()
  }
  // The second call comes while the first one is being answered.
  const leave = () => ida.appInstallation.uninstall({ installationId, mode: 'export-delete' })
  const [{ exportFile = '' }, again] = await Promise.all([leave(), leave()])
  expect(again).toEqual({ exportFile })

  const signInOf = async ({ headers }: IncomingMessage) => ({ userId: headers.authorization, signInId: '1' })
  const handler = runtimeRoutes({ database, signInOf })
  const server = createServer((request, response) =>
    handler(request, response, new URL(exportFile, 'http://a')),
  )
  await once(server.listen(0), 'listening')
  onTestFinished(() => void server.close())
  const address = server.address()
  const port = typeof address === 'object' ? address?.port : 0
  const download = (authorization: string) =>
    fetch(`http://localhost:${port}`, { headers: { authorization } })
  expect((await download('eve')).status).toBe(404)
  const answer = await download('ida')
  expect(answer.headers.get('content-disposition')).toContain('org.example.full-data.json')
  const taken = await answer.json()
  expect(taken.records.map(({ id }: { id: string }) => id)).toEqual(records.map(({ id }) => id))
  expect(taken.files).toMatchObject([{ id: 'full a' }, { id: 'full b' }])
  expect(atob(taken.files[1].contentBase64)).toHaveLength(file.size)
  expect(taken).toMatchObject({ appId: 'org.example.full', settings: [], secrets: [] })
})

test('an App that is switched on while it leaves stays, with its data', async () => {
  const jim = as('jim')
  const { releaseId } = await offer({ appId: 'org.example.wanted' })
  await jim.appInstallation.install({ releaseId, targetConsents: [consent] })
  const { installationId = '' } = (await installed(jim, 'org.example.wanted')) ?? {}
  const leaving = jim.appInstallation.uninstall({ installationId, mode: 'export-delete' })
  const refused = expect(leaving).rejects.toThrow('switched on')
  while ((await installed(jim, 'org.example.wanted'))?.state === 'ENABLED') {}
  await jim.appInstallation.setEnabled({ installationId, enabled: true })
  await refused
  expect(await installed(jim, 'org.example.wanted')).toMatchObject({ state: 'ENABLED' })
})

test('an App that is switched on while it is withdrawn stays withdrawn', async () => {
  const kim = as('kim')
  const { releaseId } = await offer({ appId: 'org.example.risky' })
  await kim.appInstallation.install({ releaseId, targetConsents: [consent] })
  const { installationId = '' } = (await installed(kim, 'org.example.risky')) ?? {}
  const switching = setAppEnabled(database, 'kim', installationId, true)
  await Promise.allSettled([switching, withdrawApp(database, 'org.example.risky')])
  expect(await installed(kim, 'org.example.risky')).toMatchObject({ state: 'REVOKED' })
})

test('an App that is withdrawn before its export fails stays withdrawn', async () => {
  const lea = as('lea')
  const { releaseId } = await offer({ appId: 'org.example.late' })
  await lea.appInstallation.install({ releaseId, targetConsents: [consent] })
  const { installationId = '' } = (await installed(lea, 'org.example.late')) ?? {}
  await sql`CREATE TRIGGER withdrawing AFTER INSERT ON appExport
    BEGIN
      UPDATE appListing SET releaseId = NULL WHERE appId = new.appId;
      UPDATE appInstallation SET state = 'REVOKED' WHERE id = new.installationId;
    END`.execute(database)
  await sql`CREATE TRIGGER failing BEFORE INSERT ON appExportPart
    BEGIN SELECT RAISE(ABORT, 'failing'); END`.execute(database)
  const leaving = lea.appInstallation.uninstall({ installationId, mode: 'export-delete' })
  await expect(leaving).rejects.toThrow('failing')
  await sql`DROP TRIGGER withdrawing`.execute(database)
  await sql`DROP TRIGGER failing`.execute(database)
  expect(await installed(lea, 'org.example.late')).toMatchObject({ state: 'REVOKED' })
})

test('a withdrawn App ends, but those who have it find it and remove their data', async () => {
  const [fay, gus] = [as('fay'), as('gus')]
  const { releaseId } = await offer({ appId: 'org.example.gone' })
  const choice = { releaseId, targetConsents: [consent] }
  await fay.appInstallation.install(choice)
  const secret = { id: 'door', version: 1, createdAt: 0, updatedAt: 0, trashedAt: null, sealedPayload: '' }
  await database
    .insertInto('appSecret')
    .values({ ...secret, installationId: (await installed(fay, 'org.example.gone'))?.installationId ?? '' })
    .execute()
  const link = { payload: { username: '', password: 'beans' }, expiresInSeconds: 60, maxViews: 1 }
  const { token } = await createSecretShare(database, 'fay', { ...link, appSecretId: secret.id })
  await withdrawApp(database, 'org.example.gone')
  expect(await revealSecretShare(database, token)).toBeUndefined()

  const detail = { appId: 'org.example.gone' }
  await expect(gus.appMarketplace.detail(detail)).rejects.toThrow('does not list')
  await expect(gus.appInstallation.install(choice)).rejects.toThrow('has been withdrawn')
  expect(await fay.appMarketplace.detail(detail)).toMatchObject({ releaseId })
  const { installationId = '', state } = (await installed(fay, 'org.example.gone')) ?? {}
  expect(state).toBe('REVOKED')
  const [entry] = await fay.appContribution.list({ target: 'web', surface: 'sidebar' })
  expect(entry?.enabled).toBe(false)
  await expect(fay.appInstallation.setEnabled({ installationId, enabled: true })).rejects.toThrow('withdrawn')

  const mended = await offer({ appId: 'org.example.gone', version: '1.0.1' })
  // What was withdrawn does not start again.
  expect(await installed(fay, 'org.example.gone')).toMatchObject({ state: 'FUSED', activeVersion: '1.0.0' })
  await expect(fay.appInstallation.setEnabled({ installationId, enabled: true })).rejects.toThrow('withdrawn')
  const repeated = { installationId, releaseId, targetConsents: [consent] }
  await expect(fay.appInstallation.confirmUpgrade(repeated)).rejects.toThrow('A newer version')
  await fay.appInstallation.stageUpgrade({ installationId, releaseId: mended.releaseId })
  expect(await installed(fay, 'org.example.gone')).toMatchObject({ state: 'ENABLED', activeVersion: '1.0.1' })
  await withdrawApp(database, 'org.example.gone')
  await offer({ appId: 'org.example.gone', version: '1.0.1' })
  expect(await installed(fay, 'org.example.gone')).toMatchObject({ state: 'ENABLED' })
  await withdrawApp(database, 'org.example.gone')
  await fay.appInstallation.uninstall({ installationId, mode: 'retain' })
  expect(await installed(fay, 'org.example.gone')).toMatchObject({ state: 'UNINSTALLED' })
  expect(await fay.appMarketplace.detail(detail)).toMatchObject({ isWithdrawn: true })
  await fay.appInstallation.purgeData({ installationId })
  await expect(fay.appMarketplace.detail(detail)).rejects.toThrow('does not list')
})
