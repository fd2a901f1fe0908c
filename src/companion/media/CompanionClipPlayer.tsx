import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { TapBurst } from './TapBurst.tsx'
import { tapProps } from './tapProps.ts'

interface Clip {
  /** Unique for each playback, also of the same file. */
  id: string
  src: string
}

interface CompanionClipPlayerProps {
  clip: Clip
  alt: string
  /** Shown until the first clip plays. */
  poster: string
  className?: string
  /** The number of taps so far. */
  tapSequence?: number
  onInteract?: () => void
  onEnded: () => void
  onError: () => void
}

/** Plays clips without a gap: the previous clip stays visible until the next one has drawn its first frame. */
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
  /** Whether any clip of this player has drawn a frame. */
  hasStarted: boolean
  onFirstFrame: () => void
  onEnded: () => void
  onError: () => void
}

function ClipLayer(props: ClipLayerProps) {
  const { src, poster, isDisplayed, hasStarted, onEnded, onError } = props
  const video = useRef<HTMLVideoElement>(null)
  // Rejects in hidden tabs, for example.
  const play = () => void video.current?.play().catch(() => {})

  const showFirstFrame = useEffectEvent(props.onFirstFrame)
  useEffect(() => {
    const element = video.current
    // The event "playing" comes before the first frame, and the companion would flicker.
    if (!element) return
    const frame = element.requestVideoFrameCallback(() => showFirstFrame())
    return () => element.cancelVideoFrameCallback(frame)
  }, [])

  // In a hidden tab, Firefox plays a clip to its end before it reports the first frame.
  const end = useEffectEvent(props.onEnded)
  useEffect(() => {
    if (isDisplayed && video.current?.ended) end()
  }, [isDisplayed])

  // Resume both clips: the tab may have been hidden between the end of one and the start of the next.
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
