import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal } from './DataRefusal.ts'
import { readOutside } from './readOutside.ts'

/** Bytes. */
const longestAnswer = 1_048_576

function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new DataRefusal(502, 'INVALID_RESPONSE')
  }
}

/** Reads text or JSON from a granted domain. */
export async function fetchNetwork(
  app: RunningApp,
  { url, responseType }: z.output<typeof appDataInputs.fetchNetwork>,
) {
  const { status, finalUrl, mediaType, charset, content } = await readOutside(app, url, longestAnswer)
  const text = decodeText(content, charset)
  return { status, url: finalUrl, mediaType, data: responseType === 'json' ? readJson(text) : text }
}

/** Unknown character sets count as UTF-8. */
export function decodeText(content: Uint8Array, charset = 'utf-8'): string {
  try {
    return new TextDecoder(charset).decode(content)
  } catch {
    return new TextDecoder().decode(content)
  }
}
