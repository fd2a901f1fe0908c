import { afterEach, expect, test, vi } from 'vitest'
import { translations } from '../translations.ts'
import { formatTime } from './formatTime.ts'
import { loadDates } from './georgian.ts'

const languages = ['en', 'de', 'ka', 'zh', 'zh-TW']
for (const language of languages) translations.add(language, {})
afterEach(() => translations.changeLanguage('en'))

test.each([
  { language: 'en', timeFormat: 'YYYY-MM-DD', text: '2026-03-07' },
  { language: 'en', timeFormat: undefined, text: '2026-03-07 15:04:09' },
  { language: 'en', timeFormat: 'dddd, MMM D [at] h:mm A', text: 'Saturday, Mar 7 at 3:04 PM' },
  { language: 'en', timeFormat: 'relative', text: '3 hours ago' },
  { language: 'en', timeFormat: 'YY/M/D ddd MMMM hh:mm:ss a', text: '26/3/7 Sat March 03:04:09 pm' },
  { language: 'zh-TW', timeFormat: 'A h:m', text: '下午 3:4' },
  { language: 'zh', timeFormat: 'YYYY年 M月D日 dddd', text: '2026年 3月7日 星期六' },
  { language: 'zh', timeFormat: 'relative', text: '3小时前' },
  { language: 'de', timeFormat: 'YYYY-MM-DD', text: '07.03.2026' },
  { language: 'ka', timeFormat: 'D MMMM', text: '7 მარტი' },
  { language: 'ka', timeFormat: 'relative', text: '3 საათის წინ' },
])('$timeFormat in $language', async ({ language, timeFormat, text }) => {
  await loadDates(language)
  await translations.changeLanguage(language)
  const time = new Date(2026, 2, 7, 15, 4, 9)
  vi.useFakeTimers({ now: time.getTime() + 3.9 * 3_600_000 })
  expect(formatTime(time.toISOString(), { timeFormat })).toBe(text)
  vi.useRealTimers()
})

test.each([
  { ahead: 5_000, text: 'now' },
  { ahead: 37.7 * 3_600_000, text: 'in 1 day' },
  { ahead: 7 * 86_400_000 - 5_000, text: 'in 7 days' },
])('$ahead ms ahead is "$text"', ({ ahead, text }) => {
  expect(formatTime(new Date(Date.now() + ahead), { timeFormat: 'relative' })).toBe(text)
})

test.each([null, undefined, '', 'no time'])('%j is formatted as an empty string', (time) => {
  expect(formatTime(time)).toBe('')
})
