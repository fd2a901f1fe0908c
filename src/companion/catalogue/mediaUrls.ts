import type { SpeciesId } from '../../contracts/companion/companion.ts'

type ClipKind = 'idle' | 'interact'

export interface ClipName {
  kind: ClipKind
  variant: string
}

export const idleClipVariants = ['breathe', 'ear-twitch', 'look-around', 'stretch', 'tail-wag']
export const interactClipVariants = ['happy', 'shy', 'affectionate', 'surprised', 'angry']

export const clipCycle: readonly ClipName[] = [
  ...idleClipVariants.map((variant) => ({ kind: 'idle' as const, variant })),
  ...interactClipVariants.map((variant) => ({ kind: 'interact' as const, variant })),
]

/** Empty for the page's own origin, unless the build sets another host. */
export const companionMediaHost: string = import.meta.env.VITE_COMPANION_MEDIA_HOST ?? ''

const addressOn = (host: string, path: string) => `${host.replace(/\/$/, '')}/companions/${path}`

export const speciesAssetUrl = (speciesId: SpeciesId, file: string, host = companionMediaHost) =>
  addressOn(host, `v1/${speciesId}/${file}`)

export const worldAssetUrl = (file: 'codex-map.jpg' | 'codex-banner.jpg') =>
  addressOn(companionMediaHost, `v1/world/${file}`)

export type VideoFormat = 'webm' | 'mp4'

export function companionMediaUrls(speciesId: SpeciesId, form: number, format: VideoFormat = 'webm') {
  const asset = (file: string) => speciesAssetUrl(speciesId, file)
  return {
    poster: asset(`${form}.png`),
    idle: asset(`idle-${form}.${format}`),
    background: asset('bg.jpg'),
    /** The clip of the change from the previous form. */
    evolution: form > 1 ? asset(`evolve-${form - 1}.${format}`) : undefined,
  }
}

/** Clips with a cleaned second version on the host: none so far. */
const cleanClipPaths: ReadonlySet<string> = new Set()

export function companionClipUrl(speciesId: SpeciesId, form: number, { kind, variant }: ClipName) {
  const path = `${speciesId}/${kind}-${form}-${variant}.webm`
  return addressOn(companionMediaHost, `${cleanClipPaths.has(path) ? 'v2-clean' : 'v2'}/${path}`)
}
