import { expect, test } from 'vitest'
import { addScriptNonces } from './addScriptNonces.ts'
import { buildCustomViewDocument } from './buildCustomViewDocument.ts'

const html = '<html><head><title>Beans</title></head><body></body></html>'
const nonce = 'abcdefghijklmnopqrstuvwx'
const build = (changes: Partial<Parameters<typeof buildCustomViewDocument>[0]> = {}) =>
  buildCustomViewDocument({
    html,
    nonce,
    viewId: 'beans',
    networkDomains: [],
    capabilities: [],
    theme: 'dark',
    locale: 'en',
    ...changes,
  })

const policyOf = (source: string) =>
  new DOMParser()
    .parseFromString(source, 'text/html')
    .querySelector('meta[http-equiv]')
    ?.getAttribute('content')
    ?.split('; ')

test.each([
  ['INVALID_CUSTOM_VIEW_ID', { viewId: 'Beans' }],
  ['INVALID_CUSTOM_VIEW_NONCE', { nonce: 'short' }],
  ['INVALID_CUSTOM_VIEW_DOCUMENT', { html: '<p>' }],
  ['CUSTOM_VIEW_POLICY_OVERRIDE', { html: `<html><META content=">" HTTP-EQUIV=Content-Security-POLICY>` }],
  ['CUSTOM_VIEW_POLICY_OVERRIDE', { html: `<html><meta http-equiv="re&#102;resh">` }],
])('%s', (code, changes) => {
  expect(() => build(changes)).toThrow(code)
})

test('a page full of unfinished tags is refused at once', () => {
  const start = performance.now()
  expect(() => build({ html: '<html '.repeat(50_000) })).toThrow('INVALID_CUSTOM_VIEW_DOCUMENT')
  expect(performance.now() - start).toBeLessThan(2000)
})

test('a view reaches what was granted, and nothing else', () => {
  const networkDomains = ['*', 'example.org', '*.example.org', 'example.org']
  expect(policyOf(build({ networkDomains }))).toEqual([
    "default-src 'none'",
    `script-src 'nonce-${nonce}'`,
    "style-src 'unsafe-inline'",
    "connect-src 'none'",
    'img-src data: blob:',
    "media-src 'none'",
    ...['font-src', 'object-src', 'frame-src', 'base-uri', 'form-action'].map(
      (directive) => `${directive} 'none'`,
    ),
  ])
  const granted = policyOf(build({ networkDomains, capabilities: ['network:http', 'network:stream'] }))
  const sources = 'https: https://example.org https://*.example.org'
  expect(granted).toContain(`connect-src ${sources}`)
  expect(granted).toContain(`img-src data: blob: ${sources}`)
  expect(granted).toContain(`media-src ${sources}`)
})

test.each([
  [
    'in the head',
    html,
    /^<!doctype html>(<meta [^>]+>){2}<html><head><meta [^>]+><meta [^>]+><meta name="ref/,
  ],
  ['in a head of its own', '<html lang="a>b"><p>', /<html lang="a>b"><head><meta .*<\/script><\/head><p>$/s],
])('the bridge stands %s', (_, page, expected) => {
  expect(build({ html: page })).toMatch(expected)
})

/** Runs the scripts of a document, as a frame does. */
function rootOf(source: string) {
  const page = new DOMParser().parseFromString(source, 'text/html')
  const [values] = page.querySelectorAll('script')
  const root = document.createElement('html')
  new Function('document', values?.textContent ?? '')({ documentElement: root })
  return { ...root.dataset, lang: root.lang, height: root.style.cssText }
}

test('a view learns where it is shown', () => {
  const launchEntityId = '</script><script>alert(1)'
  const shown = { locale: 'zh-TW', presentation: 'embedded', windowTitlebarHeight: 43.6 } as const
  expect(rootOf(build({ ...shown, launchEntityId, launchIntent: 'new-bean' }))).toEqual({
    lang: 'zh-TW',
    quenzoLocale: 'zh-TW',
    quenzoTheme: 'dark',
    quenzoMode: 'embedded',
    quenzoEntityId: launchEntityId,
    quenzoLaunchIntent: 'new-bean',
    height: '--quenzo-window-titlebar-height: 44px;',
  })
  const odd = {
    locale: 'english',
    windowTitlebarHeight: 300.4,
    launchIntent: 'New',
    launchEntityId: 'a'.repeat(129),
  }
  expect(rootOf(build(odd))).toMatchObject({
    quenzoLocale: 'en',
    quenzoMode: 'expanded',
    quenzoEntityId: '',
    quenzoLaunchIntent: '',
    height: '--quenzo-window-titlebar-height: 256px;',
  })
})

test.each([
  ['<script data-a="a>b">1</script>', '<script nonce="n" data-a="a>b">1</script>'],
  [
    '<textarea><script></textarea><SCRIPT>1</SCRIPT >',
    '<textarea><script></textarea><SCRIPT nonce="n">1</SCRIPT >',
  ],
  ['<script nonce=own>1</script>', '<script nonce=own>1</script>'],
  ['<script title=" nonce=a">1</script>', '<script nonce="n" title=" nonce=a">1</script>'],
  ['<script>never ends', '<script>never ends'],
])('%s gets its nonce', (page, expected) => {
  expect(addScriptNonces(page, 'n')).toBe(expected)
})
