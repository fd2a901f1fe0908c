import { createHash } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import { localeCandidates } from '../../contracts/apps/release/localeCandidates.ts'
import { validateLocaleIndex } from '../../contracts/apps/release/locales.ts'
import { buildResourceIndex } from '../../contracts/apps/release/resourceIndex.ts'
import { ArtifactResourceCache } from './ArtifactResourceCache.ts'
import { loadRuntimeLocale } from './loadRuntimeLocale.ts'
import { loadRuntimeMetadata } from './loadRuntimeMetadata.ts'

const sha256 = (text: string) => createHash('sha256').update(text).digest('hex')
const license = { name: 'MIT', source: 'https://example.org' }
const catalog = (locale: string) =>
  JSON.stringify({ version: 1, locale, direction: 'ltr', messages: { title: `Beans in ${locale}` } })

const files: Record<string, { content: string; kind: string; mimeType: string; license?: object }> = {
  'icon.custom.bean': {
    content: '<svg xmlns="http://www.w3.org/2000/svg" data-a=">" viewBox="0 0 2 2"><path d="M0 0"/></svg>',
    kind: 'icon',
    mimeType: 'image/svg+xml',
    license,
  },
  'icon.custom.broken': { content: '<svg><path/></svg>', kind: 'icon', mimeType: 'image/svg+xml', license },
  'locale.en': { content: catalog('en'), kind: 'locale', mimeType: 'application/json' },
  'locale.fr': { content: catalog('fr-CA'), kind: 'locale', mimeType: 'application/json' },
  'ui.board': { content: '<html>', kind: 'document', mimeType: 'text/html' },
}
const resourceIndex = buildResourceIndex(
  Object.entries(files).map(([id, { content, ...entry }]) => ({
    ...entry,
    id,
    path: id,
    sha256: sha256(content),
    bytes: content.length,
  })),
)
const release = { installationId: 'beans', releaseId: 'first', target: 'web' as const }

/** The service, with this text or status in place of the right one. */
function serve({
  content,
  status = 200,
  releaseId = 'first',
}: {
  content?: string
  status?: number
  releaseId?: string
} = {}) {
  const fetcher = vi.fn(async (address: string | URL | Request) => {
    const { pathname } = new URL(String(address))
    const entry = resourceIndex.resources.find(
      ({ id, sha256 }) => pathname.endsWith(`/${id}`) || pathname.includes(sha256),
    )
    if (pathname.includes('/published/')) return new Response(null, { status: 404 })
    return new Response(content ?? files[entry?.id ?? '']?.content, {
      status,
      headers: { 'X-Quenzo-Release-Id': releaseId, 'X-Quenzo-Resource-Sha256': entry?.sha256 ?? '' },
    })
  })
  const options = { ...release, resourceIndex, fetcher, apiBaseUrl: 'https://quenzo.example/' }
  return { fetcher, options, cache: new ArtifactResourceCache(options) }
}

test('files are loaded once, and read by their kind', async () => {
  const { cache, fetcher } = serve()
  const [icon] = await Promise.all([cache.load('icon.custom.bean'), cache.load('icon.custom.bean')])
  expect(icon).toMatchObject({ kind: 'svg', viewBox: '0 0 2 2', body: '<path d="M0 0"/>' })
  expect(fetcher).toHaveBeenCalledTimes(1)
  expect(cache.resolve('icon.custom.bean', 'icon')).toBe(icon)
  expect(await cache.loadDocument('ui.board')).toBe('<html>')
  await expect(cache.load('icon.custom.broken')).rejects.toThrow('INVALID_SVG')
  await expect(cache.load('locale.en')).rejects.toThrow('NOT_INDEXED')
  await expect(cache.loadLocale('locale.fr')).rejects.toThrow('INVALID_LOCALE')
  const late = cache.load('ui.board')
  cache.dispose()
  await expect(late).rejects.toThrow('HTTP_ERROR')
})

test.each([
  [{ status: 500 }, 'HTTP_ERROR'],
  [{ releaseId: 'second' }, 'RELEASE_MISMATCH'],
  [{ content: '<htm1>' }, 'INTEGRITY_ERROR'],
  [{ content: '<html' }, 'INTEGRITY_ERROR'],
])('a file with %j is refused: %s', async (answer, code) => {
  await expect(serve(answer).cache.loadDocument('ui.board')).rejects.toThrow(code)
})

test('what caches on the way lack comes from the service', async () => {
  const { options, fetcher } = serve()
  const artifactSha256 = '0'.repeat(64)
  await new ArtifactResourceCache({ ...options, artifactSha256 }).loadDocument('ui.board')
  expect(fetcher.mock.calls.map(([address]) => String(address))).toEqual([
    `https://quenzo.example/api/app-runtime/published/first/web/${artifactSha256}/resources/${sha256('<html>')}/file.bin`,
    'https://quenzo.example/api/app-runtime/beans/web/resources/ui.board',
  ])
})

const indexOf = (...locales: string[]) =>
  validateLocaleIndex({
    defaultLocale: locales[0],
    locales: locales.map((locale) => ({ locale, resourceId: `locale.${locale.toLowerCase()}` })),
  })

test.each([
  ['zh-HK', ['en', 'zh-Hant'], 'zh-Hant en'],
  ['zh-SG', ['en', 'zh-CN', 'zh-TW'], 'zh-CN en'],
  ['de-AT', ['fr', 'de', 'en'], 'de fr en'],
  ['nonsense!', ['fr', 'en'], 'en fr'],
])('in %s, an App with %j is tried in %s', (language, locales, candidates) => {
  expect(localeCandidates(indexOf(...locales), language).join(' ')).toBe(candidates)
})

const metadata = {
  ...release,
  appId: 'org.example.beans',
  artifactSha256: '0'.repeat(64),
  referencedKeys: ['title', 'title', 1],
  resourceIndex,
  localeIndex: indexOf('en', 'fr'),
  capabilities: ['ai:generate'],
}
const answer = (body: object) => async () => new Response(JSON.stringify(body))

test('metadata are those of the asked release, and lead to the texts', async () => {
  const loaded = await loadRuntimeMetadata(release, { fetcher: answer(metadata) })
  expect(loaded).toMatchObject({ referencedKeys: ['title'], customViews: [], networkDomains: [] })
  const { options } = serve()
  const locale = await loadRuntimeLocale(loaded, 'fr', options)
  expect(locale).toMatchObject({ locale: 'en', messages: { title: 'Beans in en' } })

  const load = (body: object) => loadRuntimeMetadata(release, { fetcher: answer(body) })
  await expect(load({ ...metadata, releaseId: 'second' })).rejects.toThrow('RUNTIME_METADATA_CHANGED')
  await expect(load({ ...metadata, capabilities: ['everything'] })).rejects.toThrow()
  await expect(loadRuntimeLocale(loaded, 'en', serve({ status: 404 }).options)).rejects.toThrow(
    'RUNTIME_LOCALE_UNAVAILABLE:HTTP_ERROR',
  )
})
