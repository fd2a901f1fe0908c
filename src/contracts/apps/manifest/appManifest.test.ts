/*
 * Tests the manifest schema as a whole, the cleaning of network domains and the choice of a reason
 * when an App cannot run on a host. Each case starts from the valid testManifest and replaces only
 * what it is about, so any issue comes from that change. The tables compare complete results,
 * which means that an extra, missing or reordered issue fails a case too.
 */
import { expect, test } from 'vitest'
import { appManifestSchema } from './appManifest.ts'
import { networkDomainSchema } from './networkDomain.ts'
import { checkTargetCompatibility } from './targetCompatibility.ts'
import { testManifest } from './testManifest.ts'

/**
 * Changes replace whole top-level fields, as the spread is shallow; that is why cases spread
 * testManifest.targets.web or testManifest.ui again to keep the rest. A valid manifest gives an
 * empty list. An issue about the manifest itself has an empty path, so its line begins with the
 * colon, as the case with an extra key shows.
 */
const check = (changes: object) => {
  const { error } = appManifestSchema.safeParse({ ...testManifest, ...changes })
  return (error?.issues ?? []).map(({ path, message }) => `${path.join('.')}: ${message}`)
}

const command = { id: 'open', titleKey: 'open' }
/**
 * The handler equals the ID of the command above, so an entry is valid until a case breaks that
 * link, as the one with the handler 'board' does.
 */
const entry = { id: 'main', handler: 'open', titleKey: 'open' }
const view = { ...entry, kind: 'view', surface: 'sidebar' }
/**
 * Brings the command along with the entries, because a command entry whose handler is undeclared
 * would add an issue of its own.
 */
const withEntries = (...items: object[]) => ({ commands: [command], contributes: { items } })
const dataType = {
  typeKey: 'bean',
  schemaVersion: 1,
  schema: { type: 'object', additionalProperties: false, properties: {} },
}

test('a short manifest is complete, and its order does not matter', () => {
  // Everything here is given out of order or in odd case on purpose: web before desktop, 'zh-cn'
  // before 'EN', write before read, and the command 'open' before 'a'.
  const manifest = appManifestSchema.parse({
    ...testManifest,
    targets: { web: testManifest.targets.web, desktop: testManifest.targets.web },
    locales: { default: 'EN', supported: ['zh-cn', 'EN'] },
    commands: [
      { ...command, requires: ['data:own:write', 'data:own:read'] },
      { id: 'a', titleKey: 'a' },
    ],
  })
  expect(manifest).toMatchObject({
    source: { revision: 'a'.repeat(40) },
    permissions: { required: ['data:own:read', 'data:own:write'], optional: [] },
    locales: { default: 'en', supported: ['en', 'zh-CN'] },
    commands: [{ id: 'a' }, { id: 'open', requires: ['data:own:read', 'data:own:write'] }],
  })
  // toMatchObject ignores the order of keys, so the sorting of the targets needs this check of its
  // own.
  expect(Object.keys(manifest.targets)).toEqual(['desktop', 'web'])
})

// Some cases break two rules at once, to show that checking goes on after the first. In the last
// one both limits meet defaults: a minimum width of 400 exceeds the initial 360, and a maximum
// height of 200 is below the initial 520.
test.each<[object, string[]]>([
  [{ appId: 'beans' }, ['appId: must use a reverse-domain App ID']],
  [{ extra: 1 }, [': Invalid input']],
  [{ targets: {} }, ['targets: at least one explicit target is required']],
  [
    { targets: { web: { ...testManifest.targets.web, entry: 'a/../../b.js' } } },
    ['targets.web.entry: must be an artifact-relative path without traversal'],
  ],
  [
    { locales: { default: 'en', supported: ['en', 'EN'] } },
    ['locales.supported: must not contain duplicates'],
  ],
  [
    { locales: { default: 'fr', supported: ['de'] } },
    [
      'locales.supported: English must be included as the security and listing fallback',
      'locales.default: default locale must be included in supported locales',
    ],
  ],
  [
    { permissions: { required: ['ai:generate'], optional: ['notes:create', 'ai:generate'] } },
    ['permissions.optional.1: a capability cannot be both required and optional'],
  ],
  [
    { targets: { web: { ...testManifest.targets.web, optionalPermissions: ['network:http'] } } },
    ['network.domains: network capabilities require at least one declared domain'],
  ],
  [{ network: { domains: ['*'] } }, ['network.domains: declared domains require a network capability']],
  [
    { commands: [{ ...command, requires: ['notes:trash'] }, command] },
    [
      'commands.1.id: duplicate command ID',
      'commands.0.requires.0: command requires a capability not declared by the App',
    ],
  ],
  [
    withEntries(view, { ...view, id: 'other', viewId: 'board', icon: 'custom:bean' }),
    [
      'contributes.items.1.viewId: contribution references an undeclared custom UI view',
      'contributes.items.1.icon: contribution references an undeclared custom icon',
    ],
  ],
  [
    withEntries({ ...view, surface: 'app/toolbar' }),
    ['contributes.items.0.viewId: toolbar and AI tool views require a custom UI view ID'],
  ],
  [
    withEntries({ ...view, surface: 'note/card', viewId: 'board' }),
    [
      'contributes.items.0.viewId: custom UI view IDs are only valid for app/toolbar, ai/tool, or sidebar',
      'contributes.items.0.viewId: contribution references an undeclared custom UI view',
    ],
  ],
  [
    withEntries({ ...entry, kind: 'command', surface: 'sidebar', handler: 'board' }),
    ['contributes.items.0.handler: command contribution references an undeclared command'],
  ],
  [
    withEntries({ ...view, surface: 'app/card', typeKeys: ['pea'] }),
    ['contributes.items.0.typeKeys.0: view contribution references an undeclared data type'],
  ],
  [
    { activationEvents: ['onStart', 'onCommand:x'] },
    ['activationEvents.1: activation event references an undeclared command'],
  ],
  [{ dataTypes: [dataType, dataType] }, ['dataTypes.1.typeKey: duplicate data type key']],
  [
    {
      ui: { ...testManifest.ui, customViews: [{ id: 'a', entry: 'a.html', minWidth: 400, maxHeight: 200 }] },
    },
    [
      'ui.customViews.0.minWidth: minimum width cannot exceed the initial width',
      'ui.customViews.0.maxHeight: maximum height cannot be less than the initial height',
    ],
  ],
])('%j is refused: %j', (changes, issues) => {
  expect(check(changes)).toEqual(issues)
})

// Spaces, capitals and a final dot are cleaned away. A wildcard may stand alone or before a domain
// of two labels, but not before a bare ending such as 'org'.
test.each([
  ['*', '*'],
  [' Example.ORG. ', 'example.org'],
  ['*.example.org', '*.example.org'],
  ['*.org', undefined],
  ['localhost', undefined],
  ['10.0.0.1', undefined],
  ['example.org:443', undefined],
  ['https://example.org', undefined],
  ['-a.example.org', undefined],
])('the domain %j becomes %j', (domain, clean) => {
  // A refused domain has no data, hence the undefined in the table.
  expect(networkDomainSchema.safeParse(domain).data).toBe(clean)
})

// The order of the checks shows in the second row: the host is too old and so is its runtime, yet
// the host is reported. In the third, an equal host version suffices, and the runtime fails as
// 1.3.0 is below 1.3.1. In the last, the target's own 1.3.0 takes the place of the App's 1.3.1.
test.each([
  ['ios', {}, 'target-unavailable'],
  ['web', { minHostVersion: '1.5.0' }, 'host-too-old'],
  ['web', { minHostVersion: '1.4.0' }, 'runtime-too-old'],
  ['web', { minRuntimeApi: '1.3.0' }, undefined],
] as const)('on %s, with %j, an App runs unless %s', (target, changes, reason) => {
  const targets = { web: { ...testManifest.targets.web, ...changes } }
  const manifest = appManifestSchema.parse({ ...testManifest, minRuntimeApi: '1.3.1', targets })
  const host = { hostVersion: '1.4.0', runtimeApiVersion: '1.3.0' }
  expect(checkTargetCompatibility(manifest, target, host)).toEqual(
    reason ? { compatible: false, reason } : { compatible: true },
  )
})
