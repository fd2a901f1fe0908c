import { expect, test } from 'vitest'
import { manifestFields } from '../../contracts/apps/manifest/manifestFields.ts'
import { testManifest } from '../../contracts/apps/manifest/testManifest.ts'
import { discoveryLocationFor, discoveryRouteFor } from './appDiscoveryRequest.ts'

test.each([
  [['sidebar', 'app/toolbar'], 'toolbar', '/'],
  [['editor/block'], 'editor', '/notes'],
  [['settings'], 'settings', '/settings'],
  [['sync/action'], 'general', '/'],
])('an App on %j is found at "%s"', (surfaces, location, route) => {
  const items = surfaces.map((surface, index) => ({
    id: `item-${index}`,
    kind: surface === 'sync/action' ? 'command' : 'view',
    surface,
    handler: 'open',
    titleKey: 'title',
    ...(surface === 'app/toolbar' && { viewId: 'a' }),
  }))
  const manifest = manifestFields.parse({ ...testManifest, contributes: { items } })
  const found = discoveryLocationFor(manifest)
  expect([found, discoveryRouteFor(found)]).toEqual([location, route])
})
