import { useEffect, useRef, useState } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { TapBurst } from './TapBurst.tsx'
import { tapProps } from './tapProps.ts'

interface Clip {
  /** Unique, also among repetitions of the same file. */
  id: string
  src: string
}

interface CompanionClipPlayerProps {
  clip: Clip
  alt: string
  /** Shows until the first clip moves. */
  poster: string
  className?: string
  /** The number of taps so far. */
  tapSequence?: number
  onInteract?: () => void
  onEnded: () => void
  onError: () => void
}

/** Plays clips without a gap: the one before stays until the next one moves. */
export function CompanionClipPlayer({
  clip,
  alt,
  poster,
  className,
  tapSequence = 0,
  onInteract,
  onEnded,
  onError,
}: CompanionClipPlayerProps) {
  const [displayed, setDisplayed] = useState(clip)
  const [hasStarted, setStarted] = useState(false)
  const layers = clip.id === displayed.id ? [displayed] : [displayed, clip]
  return (
    <div
      role="img"
      {...(onInteract && tapProps(onInteract))}
      aria-label={alt}
      className={classes('companion-media-stage', className)}
    >
      {layers.map((layer) => (
        <ClipLayer
          key={layer.id}
          src={layer.src}
          poster={hasStarted ? undefined : poster}
          isDisplayed={layer === displayed}
          hasStarted={hasStarted}
          onPlaying={() => {
            setStarted(true)
            setDisplayed(layer)
          }}
          onEnded={onEnded}
          onError={onError}
        />
      ))}
      {tapSequence > 0 && <TapBurst key={tapSequence} sequence={tapSequence} />}
    </div>
  )
}

interface ClipLayerProps {
  src: string
  poster?: string
  isDisplayed: boolean
  /** Whether any clip of this player has moved yet. */
  hasStarted: boolean
  onPlaying: () => void
  onEnded: () => void
  onError: () => void
}

function ClipLayer({ src, poster, isDisplayed, hasStarted, onPlaying, onEnded, onError }: ClipLayerProps) {
  const video = useRef<HTMLVideoElement>(null)
  // Browsers refuse to play in a hidden tab, for instance.
  const play = () => void video.current?.play().catch(() => {})

  // Both clips: a tab may be hidden between the end of one and the start of the next.
  useEffect(() => {
    const resume = () => {
      const element = video.current
      if (!document.hidden && element && !element.ended) element.play().catch(() => {})
    }
    resume()
    document.addEventListener('visibilitychange', resume)
    window.addEventListener('pageshow', resume)
    return () => {
      document.removeEventListener('visibilitychange', resume)
      window.removeEventListener('pageshow', resume)
    }
  }, [])

  const displayedClass = `is-displayed ${hasStarted ? 'is-playing' : 'is-waiting'}`
  return (
    <video
      ref={video}
      src={src}
      poster={poster}
      aria-hidden
      className={classes('companion-media-layer', isDisplayed ? displayedClass : 'is-incoming')}
      preload="auto"
      autoPlay
      muted
      playsInline
      draggable={false}
      onCanPlay={play}
      onLoadedData={isDisplayed ? play : undefined}
      onPlaying={onPlaying}
      onEnded={isDisplayed ? onEnded : undefined}
      onError={onError}
    />
  )
}
