import { expect, test } from 'vitest'
import { testManifest } from '../manifest/testManifest.ts'
import { validateLocaleCatalog, validateLocaleIndex } from './locales.ts'
import { releasePackageSchema } from './releasePackage.ts'
import { buildResourceIndex } from './resourceIndex.ts'

const image = (id: string, changes: object = {}) => ({
  id,
  kind: 'image',
  path: `${id}.png`,
  mimeType: 'image/png',
  sha256: '0'.repeat(64),
  bytes: 10_240,
  ...changes,
})
const images = (count: number) => Array.from({ length: count }, (_, i) => image(`picture${i}`))

test('an index holds 10 MiB in 1024 files, sorted by id', () => {
  const index = buildResourceIndex(images(1024).reverse())
  expect(index.totalBytes).toBe(10_485_760)
  expect(index.resources.map(({ id }) => id).slice(0, 3)).toEqual(['picture0', 'picture1', 'picture10'])
})

test.each<[string, object[], string]>([
  ['too many files', images(1025), 'Artifact resource count budget exceeded'],
  ['too many bytes', [...images(1023), image('a', { bytes: 10_241 })], 'Artifact resource budget exceeded'],
  ['a large file', [image('a', { bytes: 5_242_881 })], 'Artifact resource budget exceeded for a'],
  ['an id twice', [image('a'), image('a')], 'Duplicate resource ID: a'],
  ['a path twice', [image('a'), image('b', { path: 'a.png' })], 'Duplicate resource path: a.png'],
  [
    'a path upwards',
    [image('a', { path: 'b/../a.png' })],
    'Resource path must be a normalized artifact-relative path',
  ],
  ['an address', [image('a', { path: 'https:a' })], 'Resource path cannot be a URL'],
  ['an icon of a wrong type', [image('a', { kind: 'icon' })], 'Icons must use image/svg+xml'],
  ['an icon without licence', [image('a', { kind: 'icon' })], 'Icons must include license provenance'],
])('an index refuses %s', (_, entries, message) => {
  expect(() => buildResourceIndex(entries)).toThrow(message)
})

const archive = (kind: string) => ({
  kind,
  name: kind,
  mediaType: 'text/plain',
  sha256: '0'.repeat(64),
  bytesBase64: 'YQ==',
})
const artifact = {
  target: 'web',
  entry: 'main.js',
  minHostVersion: '1.0.0',
  minRuntimeApi: '1.0.0',
  sha256: '0'.repeat(64),
  bytesBase64: 'YQ==',
  resourceIndex: {},
  localeIndex: {},
  resourceFiles: {},
  provenance: {},
}
const kinds = ['SOURCE', 'LOCKFILE', 'BUILD_RECIPE', 'LICENSE', 'MANIFEST']

test('a package brings what its manifest declares, and how it was built', () => {
  const check = (archives: object[], artifacts: object[]) =>
    releasePackageSchema
      .safeParse({ formatVersion: 1, manifest: testManifest, archives, artifacts })
      .error?.issues.map(({ message }) => message)
  expect(check(kinds.map(archive), [artifact])).toBeUndefined()
  const withoutLockfile = ['SOURCE', 'BUILD_RECIPE', 'LICENSE', 'MANIFEST', 'MANIFEST'].map(archive)
  expect(check(withoutLockfile, [artifact, { ...artifact, target: 'ios' }])).toEqual([
    'archive identities must be unique',
    'missing LOCKFILE archive',
    'artifact targets must exactly match the Manifest',
  ])
})

const english = { locale: 'EN', resourceId: 'locale.en' }

test('an index of languages has one form', () => {
  const locales = [
    { locale: 'zh-cn', resourceId: 'locale.zh-cn' },
    { ...english, direction: 'rtl' },
  ]
  expect(validateLocaleIndex({ defaultLocale: 'en', locales })).toEqual({
    version: 1,
    defaultLocale: 'en',
    locales: [
      { locale: 'en', direction: 'ltr', resourceId: 'locale.en' },
      { locale: 'zh-CN', direction: 'ltr', resourceId: 'locale.zh-cn' },
    ],
  })
})

test.each([
  [[english, { ...english, locale: 'en' }], 'Duplicate locale after canonicalization'],
  [[english, { ...english, locale: 'fr' }], 'Each locale must use a unique resource ID'],
  [[{ locale: 'fr', resourceId: 'locale.fr' }], 'English fallback locale is required'],
  [[english], 'Default locale has no resource'],
])('the languages %j are refused: %s', (locales, message) => {
  expect(() => validateLocaleIndex({ defaultLocale: 'fr', locales })).toThrow(message)
})

const catalog = { version: 1, locale: 'en', direction: 'ltr', messages: { title: 'Beans' } }

test.each<[object, string]>([
  [{ extra: 1 }, 'Invalid locale resource document'],
  [{ locale: 'ar-EG' }, 'Locale ar-EG has the wrong text direction'],
  [{ messages: {} }, 'Locale catalog budget exceeded for en'],
  [{ messages: { '1st': 'a' } }, 'Invalid locale message: 1st'],
  [{ messages: { a: '豆'.repeat(1366) } }, 'Message budget exceeded for a in locale en'],
  [{ messages: { a: '<b>' } }, 'Markup is not allowed in locale message a'],
  [
    { messages: { a: 'x\u202Ey' } },
    'Control or bidi override characters are not allowed in locale message a',
  ],
  [{ messages: { a: '{{ count' } }, 'Invalid message syntax for a in locale en'],
  [{ messages: { a: '{{1st}}' } }, 'Invalid message syntax for a in locale en'],
])('texts with %j are refused: %s', (changes, message) => {
  expect(() => validateLocaleCatalog({ ...catalog, ...changes })).toThrow(message)
})

test('texts may have lines and placeholders', () => {
  const messages = { b: '{{ count }}\n{{name}}', a: 'x' }
  expect(Object.entries(validateLocaleCatalog({ ...catalog, messages }).messages)).toEqual([
    ['a', 'x'],
    ['b', '{{ count }}\n{{name}}'],
  ])
})

test('a text that an App does not have is missing, whatever its name', () => {
  const { messages } = validateLocaleCatalog({ ...catalog, messages: { a: 'x' } })
  expect([messages.a, messages.constructor]).toEqual(['x', undefined])
})
