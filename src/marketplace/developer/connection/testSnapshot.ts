/*
 * Makes a valid build message for the tests, with the session and App IDs that go with it.
 * `manifest` replaces top-level fields of the test manifest, while `changes` is spread last and so
 * replaces whole fields of the message.
 */
import { createHash } from 'node:crypto'
import { testManifest } from '../../../contracts/apps/manifest/testManifest.ts'

export const sessionId = 'session-1'
export const appId = testManifest.appId

/** A build as the developer tools send it, with some parts replaced. */
export function testSnapshot(sequence: number, manifest: object = {}, changes: object = {}) {
  // Depends on the sequence number, so two builds also differ in digest. The digest is computed
  // from this text: passing another `bundle` in `changes` leaves the old digest in place and gives
  // a mismatch.
  const bundle = `postMessage(${sequence})`
  const file = { kind: 'locale', mimeType: 'application/json', sha256: '0'.repeat(64), bytes: 10 }
  return {
    protocol: 1,
    kind: 'snapshot',
    sessionId,
    sequence,
    snapshotId: `snapshot-${sequence}`,
    appId,
    target: 'web',
    change: 'runtime',
    digest: `sha256:${createHash('sha256').update(bundle).digest('hex')}`,
    builtAt: '2026-03-01T10:00:00.000Z',
    manifest: { ...testManifest, ...manifest },
    bundle,
    resourceIndex: {
      version: 1,
      totalBytes: 10,
      resources: [{ ...file, id: 'locale.en', path: 'locales/en.json' }],
    },
    localeIndex: {
      version: 1,
      defaultLocale: 'en',
      locales: [{ locale: 'en', direction: 'ltr', resourceId: 'locale.en' }],
    },
    resourceFiles: { 'locales/en.json': '{"messages":{"title":"Beans"}}' },
    ...changes,
  }
}
