import { expect, test } from 'vitest'
import { loadDates } from '../../texts/dates/georgian.ts'
import { translations } from '../../texts/translations.ts'
import { formatCommentTime } from './formatCommentTime.ts'

const minute = 60_000
const hour = 60 * minute
const now = new Date(2026, 4, 20, 12).getTime()

test.each([
  [0, '0m'],
  [59 * minute, '59m'],
  [60 * minute, '1h'],
  [24 * hour - 1, '23h'],
  [47 * hour, '1d'],
  [48 * hour, '05/18/2026'],
])('a comment written %i ms ago shows %s', (elapsed, label) => {
  expect(formatCommentTime(new Date(now - elapsed), now)).toBe(label)
})

test.each([
  ['de', ['jetzt', '5 Min.', '1 Tag']],
  ['ka', ['ახლა', '5 წთ', '1 დღე']],
])('%s has words of its own', async (language, labels) => {
  await loadDates(language)
  translations.add('en', {})
  translations.add(language, {})
  await translations.changeLanguage(language)
  const times = [0, 5 * minute, 25 * hour].map((elapsed) => formatCommentTime(new Date(now - elapsed), now))
  expect(times).toEqual(labels)
})
