import { afterEach, expect, test, vi } from 'vitest'
import { detectLanguage, normalizeLanguage, rememberLanguage } from './language.ts'

test.each([
  ['zh_HK', 'zh-TW'],
  ['ZH-TW', 'zh-TW'],
  ['zh-mo', 'zh-TW'],
  ['zh-Hans-CN', 'zh'],
  ['zh', 'zh'],
  ['pt-BR', 'pt'],
  ['kab', 'kab'],
  ['eo', 'en'],
  ['', 'en'],
])('%s is read as %s', (code, language) => {
  expect(normalizeLanguage(code)).toBe(language)
})

afterEach(() => {
  window.history.replaceState(null, '', '/')
  rememberLanguage('')
})

test('the address overrides the stored language, which overrides that of the browser', () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['ca', 'ja-JP', 'en'])
  expect(detectLanguage()).toBe('ja')
  rememberLanguage('fr')
  expect(detectLanguage()).toBe('fr')
  window.history.replaceState(null, '', '/?lng=de')
  expect(detectLanguage()).toBe('de')
})
