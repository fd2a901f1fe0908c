import { afterAll, expect, test } from 'vitest'
import { formatSize } from './formatSize.ts'
import { translations } from './translations.ts'

const languages = ['en', 'zh', 'de', 'fr', 'ru', 'kab']
for (const language of languages) translations.add(language, {})
afterAll(() => translations.changeLanguage('en'))

test.each([
  ['en', 'KB', '1023.5 KB'],
  ['zh', 'KB', '1023.5 KB'],
  ['de', 'MB/s', '1023,5 MB/s'],
  ['fr', 'MB', '1023,5 Mo'],
  ['ru', 'kB', '1023,5 кБ'],
  // No browser knows a unit of this size.
  ['kab', 'EB', '1023,5 EB'],
])('in %s, 1023.5 %s is %s', async (language, unit, text) => {
  await translations.changeLanguage(language)
  expect(formatSize(1023.5, unit).replace(/\s/g, ' ')).toBe(text)
})
