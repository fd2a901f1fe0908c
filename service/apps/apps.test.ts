import { expect, test, vi } from 'vitest'
import { testApp, testPackage } from '../../samples/testApp.ts'
import { startCallers } from '../testCallers.ts'
import { installApp, setAppEnabled } from './installations.ts'
import { publishRelease } from './releases/publishRelease.ts'
import { uninstallApp } from './removeApp.ts'

const { as, database } = startCallers()
const ann = as('ann').appContribution
const sidebar = { target: 'web', surface: 'sidebar' } as const
const consent = { target: 'web' as const, optionalCapabilities: [], networkDomains: [] }

const pack = testPackage()
const [artifact = pack.artifacts[0]] = pack.artifacts

test.each<[string, object, string]>([
  ['of another format', { formatVersion: 2 }, 'formatVersion'],
  [
    'with one changed byte',
    { artifacts: [{ ...artifact, bytesBase64: btoa('postMessage(2)') }] },
    'The bundle for web does not match its digest',
  ],
  [
    'with a changed text',
    { artifacts: [{ ...artifact, resourceFiles: { 'locales/en.json': btoa('{}') } }] },
    'The file locales/en.json does not match the resource index',
  ],
  [
    'with a hidden file',
    { artifacts: [{ ...artifact, resourceFiles: { ...artifact?.resourceFiles, 'a.js': '' } }] },
    'The file a.js is not in the resource index',
  ],
  [
    'for another host',
    { artifacts: [{ ...artifact, minHostVersion: '0.1.0' }] },
    'The artifact for web does not match the manifest',
  ],
  [
    'with a page that is missing',
    testPackage({ ui: { ...testApp.ui, customViews: [{ id: 'a', entry: 'views/a.html' }] } }),
    'The document views/a.html is not in the resource index as ui.a',
  ],
])('a release %s is refused', async (_, changes, message) => {
  await expect(publishRelease(database, { ...pack, ...changes })).rejects.toThrow(message)
  expect(await database.selectFrom('appRelease').select('id').execute()).toEqual([])
})

test('an App stands where it belongs from its installation on, until it is uninstalled', async () => {
  const { releaseId } = await publishRelease(database, pack)
  await expect(publishRelease(database, pack)).rejects.toThrow('has already been published')
  const choice = { releaseId, targetConsents: [consent] }
  const { installationId } = await installApp(database, 'ann', choice)

  const [item] = await ann.list(sidebar)
  const key = `${installationId}:main`
  expect(item).toMatchObject({
    key,
    appId: 'org.example.beans',
    commandId: 'open',
    titleKey: 'title',
    enabled: true,
  })
  expect(await ann.list({ ...sidebar, surface: 'settings' })).toEqual([])
  expect(await as('bob').appContribution.list(sidebar)).toEqual([])

  const context = { surface: 'sidebar' } as const
  const open = () => ann.prepare({ target: 'web', key, context })
  const running = {
    installationId,
    releaseId,
    target: 'web',
    contributionId: 'main',
    commandId: 'open',
    context,
  }
  expect(await open()).toEqual({ ...running, appId: 'org.example.beans' })
  await expect(as('bob').appContribution.prepare({ target: 'web', key, context })).rejects.toThrow(
    'not installed',
  )

  await setAppEnabled(database, 'ann', installationId, false)
  expect(await ann.list(sidebar)).toMatchObject([{ enabled: false }])
  await expect(open()).rejects.toThrow('switched off')
  await setAppEnabled(database, 'ann', installationId, true)
  await uninstallApp(database, 'ann', { installationId, mode: 'retain' })
  expect(await ann.list(sidebar)).toEqual([])
  await expect(open()).rejects.toThrow('not installed')
  expect(await installApp(database, 'ann', choice)).toEqual({ installationId })
})

test('an App gets no more than it asks for, and a command waits for its capabilities', async () => {
  const commands = [{ id: 'open', titleKey: 'title', requires: ['ai:generate'] }]
  const { releaseId } = await publishRelease(database, testPackage({ appId: 'org.example.peas', commands }))
  const install = (changes: object) =>
    installApp(database, 'cid', { releaseId, targetConsents: [{ ...consent, ...changes }] })
  await expect(install({ optionalCapabilities: ['notes:trash'] })).rejects.toThrow(
    'does not ask for notes:trash',
  )
  await expect(install({ networkDomains: ['example.com'] })).rejects.toThrow('does not ask for example.com')
  await expect(install({ optionalCapabilities: ['network:http'] })).rejects.toThrow('at least one domain')
  await expect(install({ target: 'ios' })).rejects.toThrow('does not run on "ios"')

  await install({})
  const { list } = as('cid').appContribution
  expect(await list(sidebar)).toMatchObject([{ enabled: false, missingCapabilities: ['ai:generate'] }])
  await install({ optionalCapabilities: ['ai:generate'] })
  expect(await list(sidebar)).toMatchObject([{ enabled: true, missingCapabilities: [] }])
})

test('entries are listed in the order of installation, and are collapsed as the user has chosen', async () => {
  const dan = as('dan').appContribution
  const item = { id: 'main', kind: 'command', surface: 'sidebar', handler: 'open', titleKey: 'title' }
  for (const [appId, order] of [
    ['org.example.corn', 5],
    ['org.example.rice', -5],
  ] as const) {
    const changes = { appId, contributes: { items: [{ ...item, order }] } }
    const { releaseId } = await publishRelease(database, testPackage(changes))
    await installApp(database, 'dan', { releaseId, targetConsents: [consent] })
  }
  const [corn, rice] = await dan.list(sidebar)
  expect([corn?.appId, rice?.appId]).toEqual(['org.example.corn', 'org.example.rice'])
  const collapsedAfter = async (collapsed: string[]) => {
    await dan.setPreference({ ...sidebar, order: ['host:notes'], collapsed })
    return (await dan.list(sidebar)).map((entry) => entry.collapsed)
  }
  expect(await collapsedAfter(['app:org.example.corn:main'])).toEqual([true, false])
  expect(await collapsedAfter([rice?.key ?? ''])).toEqual([false, true])
  expect(await collapsedAfter([])).toEqual([false, false])
})

test('a failure goes into the log, for the own App alone', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue()
  const [item] = await ann.list(sidebar)
  const failure = { installationId: item?.installationId ?? '', reason: 'WORKER_CRASHED' }
  await as('bob').appInstallation.reportRuntimeFailure(failure)
  expect(log).not.toHaveBeenCalled()
  await as('ann').appInstallation.reportRuntimeFailure(failure)
  expect(log).toHaveBeenCalledWith('The App org.example.beans 1.0.0 has failed: WORKER_CRASHED')
  log.mockRestore()
})
