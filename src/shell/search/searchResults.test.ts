import { expect, test } from 'vitest'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { appEntityRoute } from './searchResults.ts'

const hit = {
  source: 'APP_ENTITY' as const,
  documentId: 'd',
  sourceId: 'bean 1',
  installationId: 'i',
  appId: 'org.example.beans',
  title: '',
  content: { text: '' },
  updatedAt: new Date(),
}
const entry = {
  installationId: 'i',
  appId: hit.appId,
  contributionId: 'main',
  enabled: true,
} as AppContribution

test.each([
  [[{ ...entry, installationId: 'other' }, entry], '/apps/run/org.example.beans/main?entityId=bean+1'],
  [[{ ...entry, enabled: false }], '/apps/org.example.beans'],
  [[], '/apps/org.example.beans'],
])('with the entries %j a record opens at %s', (entries, path) => {
  expect(appEntityRoute(hit, entries)).toBe(path)
})
