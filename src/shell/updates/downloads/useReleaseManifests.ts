/*
 * Loads the manifests of the three platforms in parallel once per mount, and publishes them
 * together when the last request has settled.
 */
import { useEffect, useState } from 'react'
import { type DownloadPlatform, fetchManifest, type ReleaseManifests } from './releaseManifests.ts'

const platforms: readonly DownloadPlatform[] = ['macos', 'windows', 'android']

/** The releases of each platform, as far as the download host has them. */
export function useReleaseManifests() {
  const [manifests, setManifests] = useState<ReleaseManifests>({})
  const [isLoading, setLoading] = useState(true)
  const [isIncomplete, setIncomplete] = useState(false)

  useEffect(() => {
    const controller = new AbortController()
    // allSettled keeps the manifests that arrived when another fails, where Promise.all would lose
    // them.
    void Promise.allSettled(platforms.map((platform) => fetchManifest(platform, controller.signal))).then(
      (results) => {
        // Aborting makes open requests reject, which would otherwise look like missing manifests
        // after unmounting.
        if (controller.signal.aborted) return
        const found = results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []))
        setManifests(Object.fromEntries(found.map((manifest) => [manifest.platform, manifest])))
        // Two manifests out of three are shown and still reported as incomplete.
        setIncomplete(found.length < platforms.length)
        setLoading(false)
      },
    )
    return () => controller.abort()
  }, [])
  return { manifests, isLoading, isIncomplete }
}
