import { useEffect, useRef } from 'react'
import { classes } from '../../ui/controls/classes.ts'

interface CompanionVideoProps {
  src: string
  poster?: string
  isLoop: boolean
  alt: string
  className?: string
  onEnded?: () => void
  onError: () => void
}

/** A video that only plays while it is in view. */
export function CompanionVideo({
  src,
  poster,
  isLoop,
  alt,
  className,
  onEnded,
  onError,
}: CompanionVideoProps) {
  const video = useRef<HTMLVideoElement>(null)
  useEffect(() => {
    const element = video.current
    if (!element) return
    const observer = new IntersectionObserver(
      ([entry]) => {
        // Rejects in hidden tabs, for example.
        if (entry?.isIntersecting) element.play().catch(() => {})
        else element.pause()
      },
      { rootMargin: '120px' },
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return (
    <video
      ref={video}
      src={src}
      aria-label={alt}
      className={classes('companion-still', className)}
      poster={poster}
      preload={poster ? 'metadata' : 'auto'}
      autoPlay
      muted
      playsInline
      loop={isLoop}
      draggable={false}
      onEnded={onEnded}
      onError={onError}
    />
  )
}
