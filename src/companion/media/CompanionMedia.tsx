import './media.css'
import { useState } from 'react'
import type { SpeciesId } from '../../contracts/companion/companion.ts'
import { classes } from '../../ui/controls/classes.ts'
import { companionMediaUrls } from '../catalogue/mediaUrls.ts'
import { CompanionVideo } from './CompanionVideo.tsx'
import { RandomClips } from './RandomClips.tsx'
import { tapProps } from './tapProps.ts'
import { useVideoFormat } from './useVideoFormat.ts'

interface CompanionMediaProps {
  speciesId: SpeciesId
  /** From 1. */
  form: number
  alt: string
  /** If false, only the still is shown. */
  animate?: boolean
  className?: string
  /** Plays the clip of the change to this form once. */
  evolution?: boolean
  /** Called at the end of the change or of a short clip. */
  onEnded?: () => void
  loading?: 'lazy' | 'eager'
  showPoster?: boolean
  /** Plays idle clips and reacts to taps. */
  interactive?: boolean
  /** Plays all short clips in random order. */
  cycleAnimations?: boolean
}

/** Draws a companion: as a still, a loop, the change to a new form, or a series of short clips. */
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
  const format = useVideoFormat(animate)
  const urls = companionMediaUrls(speciesId, form, format)
  const video = evolution ? urls.evolution : urls.idle
  const id = `${speciesId}-${form}-${evolution}`
  /** The id of the video that failed to play. Others are still tried. */
  const [failed, setFailed] = useState<string>()

  if (!format || !video || failed === id) {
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
  // The short clips only exist as WebM.
  if (!evolution && (interactive || cycleAnimations) && format === 'webm') {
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
