import { expect, test } from 'vitest'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import type { RunningView } from './runningViews.ts'
import { findToolbarView, mergeToolbarViews } from './toolbarViews.ts'

const entry = (appId: string, changes: Partial<AppContribution> = {}): AppContribution => ({
  key: `${appId}:main`,
  installationId: appId,
  appId,
  releaseId: 'first',
  target: 'web',
  contributionId: 'main',
  kind: 'view',
  surface: 'app/toolbar',
  handler: 'open',
  titleKey: 'title',
  group: null,
  order: 0,
  collapsed: false,
  typeKeys: [],
  viewId: 'main',
  commandId: null,
  agentCallable: false,
  requires: [],
  enabled: true,
  missingCapabilities: [],
  ...changes,
})

const installed = [
  entry('radio'),
  entry('timer'),
  entry('off', { enabled: false }),
  entry('hidden', { collapsed: true }),
  entry('command', { kind: 'command', viewId: undefined }),
]
const developed: RunningView = { item: entry('radio', { installationId: 'dev:1' }), title: 'My radio' }

test('the toolbar offers what can be opened, and a view under development in place of the installed one', () => {
  const offered = mergeToolbarViews(installed, [developed, { item: entry('notes', { surface: 'sidebar' }) }])
  expect(offered).toEqual([{ item: installed[1] }, developed])
})

test.each([
  ['radio', [developed], 'dev:1'],
  ['radio', [], 'radio'],
  ['off', [], undefined],
  ['hidden', [], undefined],
])('an App that asks for %s gets what the toolbar has', (appId, running, found) => {
  expect(findToolbarView(appId, installed, running)?.item.installationId).toBe(found)
})
