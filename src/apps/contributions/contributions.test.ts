import { beforeEach, expect, test, vi } from 'vitest'
import { readCachedAppTitle, writeCachedAppTitle } from './appTitleCache.ts'
import { isSafeContributionIcon, readContributionIcon, writeContributionIcon } from './contributionIcons.ts'
import { cachedContributionTitle, storeContributionTitle } from './contributionTitles.ts'
import { forgetAppTitles } from './forgetAppTitles.ts'

const entry = {
  appId: 'org.example.beans',
  installationId: 'beans',
  releaseId: 'first',
  target: 'web' as const,
  titleKey: 'title',
  icon: 'custom:bean',
}
const update = { ...entry, releaseId: 'second' }
const other = { ...entry, appId: 'org.example.peas', installationId: 'peas' }

beforeEach(() => localStorage.clear())

test('the device keeps the titles and icons of the latest release of each App', () => {
  const icon = { viewBox: '0,0,2,2', body: '<path d="M0 0"/>' }
  for (const item of [entry, other, update]) {
    storeContributionTitle(item, 'en-us', 'Beans')
    writeCachedAppTitle(item, 'en', 'Beans')
    writeContributionIcon(item, icon)
  }
  expect(cachedContributionTitle(update, 'en-US')).toBe('Beans')
  expect(cachedContributionTitle(entry, 'en-US')).toBeUndefined()
  expect(cachedContributionTitle(other, 'en-US')).toBe('Beans')
  expect([entry, update, other].map((item) => readCachedAppTitle(item, 'en'))).toEqual([
    undefined,
    'Beans',
    'Beans',
  ])
  expect(readContributionIcon(update)).toEqual(icon)
  // Two titles, two icons and the list of titles.
  expect(localStorage).toHaveLength(5)
  forgetAppTitles()
  expect(JSON.stringify(localStorage)).not.toContain('Beans')
})

test('the oldest title makes room for the newest', () => {
  vi.useFakeTimers()
  for (let index = 0; index < 257; index++) {
    vi.advanceTimersByTime(1)
    storeContributionTitle({ ...other, titleKey: `title${index}` }, 'en', 'Peas')
  }
  vi.useRealTimers()
  const titleOf = (index: number) => cachedContributionTitle({ ...other, titleKey: `title${index}` }, 'en')
  expect([titleOf(0), titleOf(1), titleOf(256)]).toEqual([undefined, 'Peas', 'Peas'])
})

test.each<[object, boolean]>([
  [{ viewBox: '0 0 2 2', body: '<LINEARGRADIENT/>' }, true],
  [{ viewBox: '0 0 2 2', body: '<path onload="alert(1)"/>' }, false],
  [{ viewBox: '0 0 2 2', body: '<image/>' }, false],
  [{ viewBox: '0 0 0 2', body: '' }, false],
  [{ viewBox: '0 0 2 2', body: ' '.repeat(65_537) }, false],
  [{ viewBox: '0 0 2 2' }, false],
])('the stored icon %j is drawn: %s', (icon, isSafe) => {
  expect(isSafeContributionIcon(icon)).toBe(isSafe)
})
