import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { loadRuntimeBundle } from './loadRuntimeBundle.ts'

const release = { installationId: 'beans', releaseId: 'first', target: 'web' as const }
const bundle = 'postMessage(1)'
const sha256 = createHash('sha256').update(bundle).digest('hex')
const headers = { 'x-quenzo-release-id': 'first', 'x-quenzo-artifact-sha256': sha256.toUpperCase() }

test.each<[string, BodyInit, ResponseInit, string]>([
  [
    'of another release',
    bundle,
    { headers: { ...headers, 'x-quenzo-release-id': 'second' } },
    'RELEASE_CHANGED',
  ],
  ['without a digest', bundle, { headers: { 'x-quenzo-release-id': 'first' } }, 'ARTIFACT_INTEGRITY'],
  ['with one changed byte', 'postMessage(2)', { headers }, 'ARTIFACT_INTEGRITY'],
  ['that is too large', bundle, { headers: { ...headers, 'content-length': '2097153' } }, 'BUNDLE_TOO_LARGE'],
  ['that is gone', bundle, { headers, status: 404 }, 'HTTP_404'],
])('a program %s does not run', async (_, body, init, code) => {
  const fetcher = async () => new Response(body, init)
  await expect(loadRuntimeBundle(release, { fetcher })).rejects.toMatchObject({ code })
})

test('the published program is asked for first, and must be the one that the metadata name', async () => {
  const asked: string[] = []
  const fetcher = async (address: string | URL | Request, { credentials }: RequestInit = {}) => {
    asked.push(`${credentials} ${new URL(String(address)).pathname}`)
    return asked.length === 1 ? new Response(null, { status: 404 }) : new Response(bundle, { headers })
  }
  expect(await loadRuntimeBundle(release, { fetcher, artifactSha256: sha256 })).toBe(bundle)
  expect(asked).toEqual([
    `omit /api/app-runtime/published/first/web/${sha256}/bundle.js`,
    'include /api/app-runtime/beans/web',
  ])
  const other = loadRuntimeBundle(release, { fetcher, artifactSha256: '0'.repeat(64) })
  await expect(other).rejects.toMatchObject({ code: 'ARTIFACT_INTEGRITY' })
})

test('a silent service is waited for, until the user leaves', async () => {
  const fetcher = (_: unknown, { signal }: RequestInit = {}) =>
    new Promise<Response>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))
  await expect(loadRuntimeBundle(release, { fetcher, timeoutMs: 5 })).rejects.toMatchObject({
    code: 'LOAD_TIMEOUT',
  })
  const leaving = new AbortController()
  const loading = loadRuntimeBundle(release, { fetcher, signal: leaving.signal })
  leaving.abort(new Error('left'))
  await expect(loading).rejects.toThrow('left')
})
