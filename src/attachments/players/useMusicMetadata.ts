import { useEffect, useState } from 'react'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import type { MusicMetadata } from './MusicManagerStore.ts'

async function fetchMetadata(preview: string): Promise<MusicMetadata> {
  try {
    const filePath = preview.includes('s3file') ? new URL(preview, window.location.href).href : preview
    return await LegacyApi.public.musicMetadata.query({ filePath })
  } catch (error) {
    console.error('Nothing is known about a song:', error)
    return {}
  }
}

/** What the service knows about songs, by their addresses. */
export function useMusicMetadata(previews: readonly string[]): ReadonlyMap<string, MusicMetadata> {
  const [known, setKnown] = useState<ReadonlyMap<string, MusicMetadata>>(new Map())
  const addresses = previews.join('\n')
  useEffect(() => {
    let isShown = true
    const asked = addresses
      .split('\n')
      .map(async (preview) => [preview, await fetchMetadata(preview)] as const)
    void Promise.all(asked).then((entries) => isShown && setKnown(new Map(entries)))
    return () => {
      isShown = false
    }
  }, [addresses])
  return known
}
