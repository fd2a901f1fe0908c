import { expect, test } from 'vitest'
import { formatTransferSize } from './formatTransferSize.ts'
import { groupReleasesByWeek } from './releaseNotes/groupReleasesByWeek.ts'
import { productReleases } from './releaseNotes/productReleases.ts'
import { normalizeUpdateState } from './updateState.ts'
import { appVersion, compareVersions, isNewerThanSeen } from './versions.ts'

test.each([
  ['1.0.124', '1.0.35', 89],
  ['1.0.9', '1.0.10', -1],
  ['1.0', '1.0.0', 0],
  ['1.0.0-beta', '1.0.0', 0],
])('compares %s with %s by their numbers', (one, other, difference) => {
  expect(compareVersions(one, other)).toBe(difference)
})

test('announces a version until it has been seen', () => {
  expect(isNewerThanSeen('1.0.124', null)).toBe(true)
  expect(isNewerThanSeen('1.0.124', '1.0.123')).toBe(true)
  expect(isNewerThanSeen('1.0.124', '1.0.124')).toBe(false)
  expect(isNewerThanSeen('1.0.124', 'unreadable')).toBe(false)
})

test('the release notes begin with this version, and name each change once', () => {
  const { releases } = productReleases
  expect(releases[0]?.version).toBe(appVersion)
  expect(new Set(releases.map(({ version }) => version)).size).toBe(releases.length)
  for (const { changes } of releases) expect(new Set(changes.map(({ id }) => id)).size).toBe(changes.length)
})

test('groups releases under the Sunday before, newest first', () => {
  const release = (version: string, date: string) => ({ version, date, changes: [] })
  const groups = groupReleasesByWeek([
    release('1.0.91', '2026-09-10'),
    release('1.0.99', '2026-09-13'),
    release('1.0.100', '2026-09-13'),
    release('1.0.101', '2026-09-14'),
  ])
  expect(groups.map(({ date, releases }) => [date, releases.map(({ version }) => version)])).toEqual([
    ['2026-09-13', ['1.0.101']],
    ['2026-09-06', ['1.0.100', '1.0.99', '1.0.91']],
  ])
})

test('reads whatever an application reports', () => {
  expect(normalizeUpdateState(null)).toMatchObject({ status: 'error', currentVersion: '0.0.0' })
  const state = {
    status: 'ready',
    percent: '50',
    total: 3,
    manualInstall: 1,
    releaseNotes: ' \n',
    delivery: 'x',
  }
  expect(normalizeUpdateState(state)).toEqual({
    status: 'ready',
    currentVersion: '0.0.0',
    availableVersion: null,
    percent: null,
    transferred: null,
    total: 3,
    manualInstall: false,
    requiresPermission: false,
    releaseNotes: null,
  })
})

test.each([
  [null, '0 KB'],
  [-5, '0 KB'],
  [524_288, '512 KB'],
  [1_048_575, '1024 KB'],
  [1_572_864, '1.5 MB'],
])('writes %s bytes as %s', (bytes, text) => {
  expect(formatTransferSize(bytes)).toBe(text)
})
