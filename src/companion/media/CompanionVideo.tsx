import { useEffect, useRef } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import type { VideoUrls } from '../catalogue/mediaUrls.ts'

interface CompanionVideoProps {
  video: VideoUrls
  poster?: string
  isLoop: boolean
  alt: string
  className?: string
  onEnded?: () => void
  onError: () => void
}

const prefersMp4 =
  /safari/i.test(navigator.userAgent) && !/chrome|chromium|android/i.test(navigator.userAgent)

/** One video, which plays while it is in view. */
export function CompanionVideo({
  video: { mp4, webm },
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
        // Browsers refuse to play in a hidden tab, for instance.
        if (entry?.isIntersecting) element.play().catch(() => {})
        else element.pause()
      },
      { rootMargin: '120px' },
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  const sources = prefersMp4 ? [mp4, webm] : [webm, mp4]
  return (
    <video
      ref={video}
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
    >
      {sources.map((address, place) => (
        <source
          key={address}
          src={address}
          type={address.endsWith('mp4') ? 'video/mp4' : 'video/webm'}
          // The video itself reports no missing file.
          onError={place === sources.length - 1 ? onError : undefined}
        />
      ))}
    </video>
  )
}
