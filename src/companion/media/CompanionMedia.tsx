import './media.css'
import { useState } from 'react'
import type { SpeciesId } from '../../contracts/companion/companion.ts'
import { classes } from '../../ui/controls/classes.ts'
import { companionMediaUrls } from '../catalogue/mediaUrls.ts'
import { CompanionVideo } from './CompanionVideo.tsx'
import { RandomClips } from './RandomClips.tsx'
import { tapProps } from './tapProps.ts'
import { useVideos } from './useVideos.ts'

export interface CompanionMediaProps {
  speciesId: SpeciesId
  /** From 1. */
  form: number
  alt: string
  /** Off, only the still shows. */
  animate?: boolean
  className?: string
  /** Plays the change to this form once. */
  evolution?: boolean
  /** The change has ended, or one of the short clips. */
  onEnded?: () => void
  loading?: 'lazy' | 'eager'
  showPoster?: boolean
  /** Plays idle clips, and reacts to taps. */
  interactive?: boolean
  /** Plays all short clips, in a random order. */
  cycleAnimations?: boolean
}

/** A companion: a still, a loop, the change to its next form, or a stream of short clips. */
export function CompanionMedia({
  speciesId,
  form,
  alt,
  animate = true,
  className,
  evolution = false,
  onEnded,
  loading = 'lazy',
  showPoster = false,
  interactive = false,
  cycleAnimations = false,
}: CompanionMediaProps) {
  const hasVideos = useVideos(animate)
  const urls = companionMediaUrls(speciesId, form)
  const video = evolution ? urls.evolution : urls.idle
  const id = `${speciesId}-${form}-${evolution}`
  /** What could not be played. Anything else gets its own chance. */
  const [failed, setFailed] = useState<string>()

  if (!hasVideos || !video || failed === id) {
    return (
      <img
        src={urls.poster}
        alt={alt}
        loading={loading}
        decoding="async"
        draggable={false}
        className={classes('companion-still', className)}
        {...(interactive && animate && !evolution && tapProps(() => {}))}
      />
    )
  }
  const shared = { alt, className, onEnded, onError: () => setFailed(id) }
  if (!evolution && (interactive || cycleAnimations)) {
    const key = `${id}-${cycleAnimations}`
    const clips = { speciesId, form, cycles: cycleAnimations, poster: urls.poster }
    return <RandomClips key={key} {...shared} {...clips} />
  }
  return (
    <CompanionVideo
      key={id}
      {...shared}
      src={video}
      poster={showPoster ? urls.poster : undefined}
      isLoop={!evolution}
    />
  )
}
