import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const texts: Record<string, Record<string, string>> = {
  en: { save: 'Save', only: 'English only', open: 'Open {{name}} now' },
  zh: { save: '保存' },
  'zh-TW': { save: '儲存' },
}

/** Loads the page, whose host has no connection to the files of some languages. */
async function openPage(language: string, ...lost: string[]) {
  vi.resetModules()
  const missing = new Set(lost)
  vi.stubGlobal('fetch', async (address: string) => {
    const [, file = ''] = /locales\/([^/]+)/.exec(address) ?? []
    // A hotel's network answers everything with its own page.
    return missing.has(file) ? new Response('<html>Welcome</html>') : Response.json(texts[file])
  })
  window.history.replaceState(null, '', `/?lng=${language}`)
  const { initTranslations, translations } = await import('./translations.ts')
  const start = initTranslations()
  await vi.advanceTimersByTimeAsync(3000)
  await start
  return { translations, reconnect: () => missing.clear() }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  window.history.replaceState(null, '', '/')
})

test.each(['zh', 'zh-TW'])(
  'a visit without the texts of %s begins in English, and changes',
  async (language) => {
    const { translations, reconnect } = await openPage(language, language)
    const onChange = vi.fn()
    translations.subscribe(onChange)
    expect(translations.t('save')).toBe('Save')
    reconnect()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(translations.t('save')).toBe(texts[language]?.save)
    expect(onChange).toHaveBeenCalled()
  },
)

test('a visit does not wait for the English texts behind its own, which fill in later', async () => {
  const { translations, reconnect } = await openPage('zh-TW', 'en')
  expect([translations.resolvedLanguage, translations.t('save')]).toEqual(['zh-TW', '儲存'])
  reconnect()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(translations.t('only')).toBe('English only')
})

test('a change to English waits for its texts', async () => {
  const { translations, reconnect } = await openPage('zh', 'en')
  const change = translations.changeLanguage('en')
  await vi.advanceTimersByTimeAsync(5000)
  expect(translations.t('save')).toBe('保存')
  reconnect()
  await vi.advanceTimersByTimeAsync(10_000)
  await change
  expect(translations.t('save')).toBe('Save')
})

test('the texts shown before stay until those of the next language arrive', async () => {
  const { translations, reconnect } = await openPage('zh', 'zh-TW')
  const change = translations.changeLanguage('zh-TW')
  await vi.advanceTimersByTimeAsync(5000)
  expect(translations.t('save')).toBe('保存')
  reconnect()
  await vi.advanceTimersByTimeAsync(10_000)
  await change
  expect(translations.t('save')).toBe('儲存')
})

test('a language without texts of its own shows English, Simplified Chinese never does', async () => {
  const { translations } = await openPage('vi')
  expect([translations.language, translations.t('save')]).toEqual(['vi', 'Save'])
  await translations.changeLanguage('zh')
  expect(translations.t('only', '默认')).toBe('默认')
})

test('a name in another script is isolated, an address is not', async () => {
  const { translations } = await openPage('en')
  const names = ['Ann', 'שלום!', 'https://example.org/שלום']
  expect(names.map((name) => translations.t('open', { name }))).toEqual([
    'Open Ann now',
    'Open \u2068שלום!\u2069 now',
    'Open https://example.org/שלום now',
  ])
})
