import { once } from 'node:events'
import { createServer } from 'node:http'
import { pathToFileURL } from 'node:url'
import type edgeWorker from '../../edge/worker.ts'
import { pageAssets } from '../../service/http/pageAssets.ts'
import { expect, test } from '../fixtures.ts'

/** The built program with the built client, and a service that knows one blog with one post. */
async function startWorker() {
  const { default: worker }: { default: typeof edgeWorker } = await import(
    pathToFileURL('dist/edge-worker.js').href
  )
  const records: Record<string, object> = {
    '/api/blog/ann/seo.json': { kind: 'blog', title: 'Notes', description: '$& "quoted"' },
    '/api/blog/ann/t1/seo.json': {
      kind: 'article',
      title: 'Hello </script><script>alert(1)</script>',
      siteTitle: 'Notes',
      image: '/api/file/a.png?share=t1',
      publishedAt: '2026-01-02T00:00:00.000Z',
      author: 'Ann',
    },
  }
  const asked: string[] = []
  const service = createServer((request, response) => {
    asked.push(request.url ?? '')
    const record = records[request.url ?? '']
    response.writeHead(request.url === '/api/blog/broken/seo.json' ? 500 : record ? 200 : 404)
    response.end(JSON.stringify(record))
  })
  await once(service.listen(0), 'listening')
  const address = service.address()
  const origin = `http://localhost:${typeof address === 'object' && address?.port}`
  const env = { ASSETS: pageAssets('dist'), PUBLIC_API_ORIGIN: `${origin}/` }
  return {
    asked,
    origin,
    ask: (path: string, init: RequestInit = {}) =>
      worker.fetch(new Request(`https://quenzo.example${path}`, init), env),
    [Symbol.dispose]: () => service.close(),
  }
}

const crawler = { 'user-agent': 'Mozilla/5.0 (compatible; SomeBot/2.1)' }
const revalidate = 'public, max-age=0, must-revalidate'

/** Pages of a blog also name its feed. */
const withoutFeed = (page: string) => page.replace(/<link rel="alternate"[^>]*>\n/, '')

test('every address of the application gets the page, and files their time in caches', async () => {
  using edge = await startWorker()
  const shell = await (await edge.ask('/')).text()
  const module = /\/assets\/[\w-]+\.js/.exec(shell)?.[0] ?? ''
  for (const [path, status, cacheControl, isShell] of [
    ['/', 200, 'no-cache', true],
    ['/notes', 200, revalidate, true],
    ['/@ann/', 200, revalidate, true],
    ['/x.abcdefghi', 200, revalidate, true],
    ['/apps/run/abc:vault.sidebar', 200, revalidate, true],
    [module, 200, 'public, max-age=31556952, immutable', false],
    ['/locales/en/translation.json', 200, expect.stringContaining('s-maxage=86400'), false],
    ['/manifest.json', 200, expect.stringContaining('max-age=86400'), false],
    ['/assets/older.js', 404, 'no-store', false],
  ] as const) {
    const answer = await edge.ask(path)
    expect([path, answer.status, answer.headers.get('cache-control')]).toEqual([path, status, cacheControl])
    expect(withoutFeed(await answer.text()) === shell, path).toBe(isShell)
  }
  const blog = await (await edge.ask('/@ann/n/t1')).text()
  expect(blog).toContain(`type="application/rss+xml" href="${edge.origin}/api/blog/ann/rss.xml"`)
  const refused = await edge.ask('/share/abc', { method: 'POST' })
  expect([refused.status, await refused.text()]).toEqual([404, 'Not found'])
  expect(edge.asked).toEqual([])
})

test('crawlers of a blog get its tags, also when they ask conditionally', async () => {
  using edge = await startWorker()
  const { headers } = await edge.ask('/')
  const conditional = { ...crawler, 'if-none-match': headers.get('etag') ?? '', range: 'bytes=0-10' }
  const blog = await edge.ask('/@ann/?page=2', { headers: conditional })
  expect([blog.status, blog.headers.get('etag')]).toEqual([200, null])
  const page = await blog.text()
  expect(page.match(/<title>.*<\/title>/g)).toEqual(['<title>Notes · Quenzo Cloud</title>'])
  expect(page.match(/<meta\s+name="description"/g)).toHaveLength(1)
  expect(page).toContain('<meta name="description" content="$&amp; &quot;quoted&quot;" />')
  expect(page).toContain('<link rel="canonical" href="https://quenzo.example/@ann" />')
  expect(page).toContain('content="summary" />')
  expect(page).toContain('<link rel="manifest"')

  const post = await (await edge.ask('/@ann/n/t1', { headers: crawler })).text()
  expect(post).toContain(
    '&lt;/script&gt;&lt;script&gt;alert(1)&lt;/script&gt; · Notes · Quenzo Cloud</title>',
  )
  expect(post).toContain(`<meta property="og:image" content="${edge.origin}/api/file/a.png?share=t1" />`)
  const [, data = ''] = /data-server-seo>(.*)<\/script>/.exec(post) ?? []
  expect(JSON.parse(data)).toMatchObject({ headline: 'Hello </script><script>alert(1)</script>' })
  expect(edge.asked).toEqual(['/api/blog/ann/seo.json', '/api/blog/ann/t1/seo.json'])
})

test('without an answer of the service a crawler gets the page as it is', async () => {
  using edge = await startWorker()
  const unknown = await edge.ask('/@nobody', { headers: crawler })
  expect(unknown.status).toBe(404)
  const page = await unknown.text()
  expect(page).toContain('<meta name="robots" content="noindex, nofollow" />')
  expect(page).not.toContain('<title>')
  const shell = await (await edge.ask('/')).text()
  const broken = await edge.ask('/@broken', { headers: crawler })
  expect([broken.status, withoutFeed(await broken.text())]).toEqual([200, shell])
  await edge.ask('/@ann', { headers: crawler, method: 'HEAD' })
  await edge.ask('/@ann')
  expect(edge.asked).toEqual(['/api/blog/nobody/seo.json', '/api/blog/broken/seo.json'])
})
