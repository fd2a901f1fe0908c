import { useEffect, useEffectEvent, useRef, useState } from 'react'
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

/** Plays clips without a gap: the one before stays until the first frame of the next one is there. */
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
          onFirstFrame={() => {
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
  onFirstFrame: () => void
  onEnded: () => void
  onError: () => void
}

function ClipLayer(props: ClipLayerProps) {
  const { src, poster, isDisplayed, hasStarted, onEnded, onError } = props
  const video = useRef<HTMLVideoElement>(null)
  // Browsers refuse to play in a hidden tab, for instance.
  const play = () => void video.current?.play().catch(() => {})

  const showFirstFrame = useEffectEvent(props.onFirstFrame)
  useEffect(() => {
    const element = video.current
    // A clip plays before it has drawn anything, and the companion would be gone for a moment.
    if (!element) return
    const frame = element.requestVideoFrameCallback(() => showFirstFrame())
    return () => element.cancelVideoFrameCallback(frame)
  }, [])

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
      onEnded={isDisplayed ? onEnded : undefined}
      onError={onError}
    />
  )
}
