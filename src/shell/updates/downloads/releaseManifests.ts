/**
 * Describes the releases on the download host, builds their addresses and fetches one manifest per
 * platform. Manifest paths and fallback downloads are relative to downloadOrigin, and downloadUrl
 * joins the two. fetchManifest rejects for a bad answer, and the fallbacks then give the page a
 * link and a version to show.
 */
export type DownloadPlatform = 'macos' | 'windows' | 'android'

export interface ReleaseDownload {
  label: string
  arch: string
  /** "dmg", "installer", "apk", "portable" … */
  kind: string
  /** Its path on the download host. */
  key: string
  size: number
  sha512: string
}

interface ManifestRelease {
  version: string
  publishedAt: string
  /** Missing for Android. */
  signed?: boolean
  downloads: ReleaseDownload[]
}

interface ReleaseManifest {
  platform: DownloadPlatform
  /** Newest first. */
  releases: ManifestRelease[]
}

/**
 * A platform without a readable manifest is missing here, so readers have to expect undefined.
 */
export type ReleaseManifests = { [Platform in DownloadPlatform]?: ReleaseManifest }

const configuredOrigin: string = import.meta.env.VITE_DOWNLOAD_ORIGIN || ''

/** The host of the installers, if the build names one. */
export const downloadOrigin = configuredOrigin.replace(/\/+$/, '')

/**
 * The origin has lost its trailing slashes, so the key should start without one.
 */
export const downloadUrl = (key: string) => `${downloadOrigin}/${key}`

/**
 * Part of the manifest paths and the fallback links, so both stay on the same channel.
 */
const channel = 'stable'

export const releaseManifestPaths: Record<DownloadPlatform, string> = {
  macos: `desktop/${channel}/releases-macos.json`,
  windows: `desktop/${channel}/releases-windows.json`,
  android: `android/${channel}/releases.json`,
}

/**
 * A list of one, so that it can stand in for the downloads of a release.
 */
const latest = (label: string, arch: string, kind: string, key: string): ReleaseDownload[] => [
  { label, arch, kind, key, size: 0, sha512: '' },
]

/** For a platform whose manifest can't be read. */
export const fallbackDownloads: Record<DownloadPlatform, ReleaseDownload[]> = {
  macos: latest('Apple Silicon', 'arm64', 'dmg', `desktop/${channel}/Quenzo-latest-mac-arm64.dmg`),
  windows: latest('Windows x64', 'x64', 'installer', `desktop/${channel}/Quenzo-latest-win-x64-setup.exe`),
  android: latest('Android APK', 'universal', 'apk', `android/${channel}/Quenzo-latest-android.apk`),
}

/**
 * Also shown while the manifests are loading, not just after a failure.
 */
export const fallbackClientVersions: Record<DownloadPlatform, string> = {
  macos: '1.0.1',
  windows: '0.1.6',
  android: '1.0.5',
}

/**
 * An x64 download is hidden for macOS but listed for Windows, and portable ones are hidden on each
 * platform.
 */
export const isListedDownload = (platform: DownloadPlatform, { kind, arch }: ReleaseDownload): boolean =>
  kind !== 'portable' && (platform !== 'macos' || arch === 'arm64')

/** Rejects unless the host has a manifest of this very platform. */
export async function fetchManifest(
  platform: DownloadPlatform,
  signal: AbortSignal,
): Promise<ReleaseManifest> {
  // Goes past the browser's cache, so a new release shows without waiting for an old copy to
  // expire.
  const response = await fetch(downloadUrl(releaseManifestPaths[platform]), { cache: 'no-store', signal })
  // fetch resolves for a 404 as well, so the status needs a test of its own.
  if (!response.ok) throw new Error(`No releases for ${platform}: ${response.status}`)
  const manifest = await response.json()
  // Checks the outer shape only. The entries of releases are passed on as they came.
  if (manifest?.platform !== platform || !Array.isArray(manifest.releases)) {
    throw new Error(`Not the releases for ${platform}`)
  }
  return manifest
}
