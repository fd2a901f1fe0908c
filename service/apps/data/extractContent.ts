import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { RunningApp } from '../hostSessions.ts'
import { sha256 } from '../releases/sha256.ts'
import { DataRefusal } from './DataRefusal.ts'
import { decodeText } from './fetchNetwork.ts'
import { readOutside } from './readOutside.ts'
import { readPageApart } from './readPageApart.ts'

/** Bytes. */
const longestPage = 5_242_880

const pageTypes = ['text/html', 'application/xhtml+xml']

/** Reads the content of a web page for an App, with where it comes from: it is data, and nobody vouches for it. */
export async function extractContent(
  app: RunningApp,
  { url }: z.output<typeof appDataInputs.extractContent>,
) {
  const page = await readOutside(app, url, longestPage)
  const { status, finalUrl, redirects, mediaType, content } = page
  if (status >= 400) throw new DataRefusal(502, `HTTP_${status}`)
  if (!pageTypes.includes(mediaType)) throw new DataRefusal(415, 'NO_WEB_PAGE')
  const start = new TextDecoder('latin1').decode(content.subarray(0, 1024))
  const charset =
    page.charset ?? /<meta[^>]+charset\s*=\s*["']?([\w-]+)/i.exec(start)?.[1]?.toLowerCase() ?? 'utf-8'
  return {
    ...(await readPageApart(app.installationId, decodeText(content, charset), finalUrl)),
    provenance: {
      requestedUrl: url,
      finalUrl,
      fetchedAt: new Date().toISOString(),
      mediaType,
      charset: charset.slice(0, 64),
      byteSize: content.length,
      redirects,
      sha256: sha256(content),
      extractor: 'quenzo-reader',
      trust: 'UNTRUSTED',
      handling: 'DATA_ONLY',
    },
  }
}
