import { z } from 'zod'
import { readWorkspaceSettings } from '../administration/workspaceSettings.ts'
import type { Database } from '../database/openDatabase.ts'

const tokenAnswer = z.object({ access_token: z.string() })
const searchAnswer = z.object({
  tracks: z.object({
    items: z.array(z.object({ album: z.object({ images: z.array(z.object({ url: z.url() })) }) })),
  }),
})

/** In milliseconds, for each request. */
const patience = 5_000
const largestPicture = 10_000_000

async function fetchFrom(url: string, init: RequestInit = {}): Promise<Response> {
  const response = await fetch(url, { ...init, signal: AbortSignal.timeout(patience) })
  if (response.ok) return response
  await response.body?.cancel()
  throw new Error(`${new URL(url).hostname} refused with status ${response.status}`)
}

/** Asks the music provider of this installation for the cover of a song. Returns undefined if nobody has answered. */
export async function findCover(
  database: Database,
  title: string,
  artists: readonly string[] = [],
): Promise<Uint8Array | 'unknown' | undefined> {
  const settings = await readWorkspaceSettings(database, ['spotifyConsumerKey', 'spotifyConsumerSecret'])
  const { spotifyConsumerKey: key, spotifyConsumerSecret: secret } = settings
  if (!key || !secret) return undefined
  try {
    const login = await fetchFrom('https://accounts.spotify.com/api/token', {
      method: 'POST',
      headers: { authorization: `Basic ${Buffer.from(`${key}:${secret}`).toString('base64')}` },
      body: new URLSearchParams({ grant_type: 'client_credentials' }),
    })
    const { access_token } = tokenAnswer.parse(await login.json())
    const words = [`track:${title}`, ...artists.slice(0, 1).map((artist) => `artist:${artist}`)]
    const query = new URLSearchParams({ type: 'track', limit: '1', q: words.join(' ') })
    const found = await fetchFrom(`https://api.spotify.com/v1/search?${query}`, {
      headers: { authorization: `Bearer ${access_token}` },
    })
    const picture = searchAnswer.parse(await found.json()).tracks.items[0]?.album.images[0]
    if (!picture) return 'unknown'
    const answer = await fetchFrom(picture.url)
    const bytes = new Uint8Array(await answer.arrayBuffer())
    return bytes.length <= largestPicture ? bytes : 'unknown'
  } catch (error) {
    console.error('The music provider did not name a cover:', error)
    return undefined
  }
}
