import { expect, test } from 'vitest'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { appEntityRoute, mergeResults } from './searchResults.ts'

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

test('notes found by what they mean keep the order of the answer, before records of Apps', () => {
  const noteOf = (id: string, day: number) => ({ id, content: id, updatedAt: new Date(2026, 0, day) }) as Note
  const notes = [noteOf('car', 1), noteOf('tax', 3), noteOf('auto', 2)]
  const results = mergeResults('auto', true, notes, [], [hit])
  expect(results.map(({ value }) => ('id' in value ? value.id : value.documentId))).toEqual([
    'car',
    'tax',
    'auto',
    'd',
  ])
})
