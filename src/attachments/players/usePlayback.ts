import { type SyntheticEvent, useCallback, useRef, useState } from 'react'
import { playMedia } from './playMedia.ts'

/** What a player shows of its sound or film, and how people steer it. `attributes` go to the media element. */
export function usePlayback<Media extends HTMLMediaElement>() {
  const media = useRef<Media>(null)
  const [isPlaying, setPlaying] = useState(false)
  const [currentTime, setCurrentTime] = useState(0)
  const [duration, setDuration] = useState(0)

  const toggle = useCallback(() => {
    const element = media.current
    if (!element) return
    // Without a source the browser would wait for one for ever.
    if (!element.src) return console.error(`Invalid ${element.localName} source`)
    if (element.paused) void playMedia(element)
    else element.pause()
  }, [])

  const seek = useCallback((seconds: number) => {
    if (!media.current) return
    media.current.currentTime = seconds
    // The element tells only when it has arrived there.
    setCurrentTime(seconds)
  }, [])

  return {
    isPlaying,
    currentTime,
    /** Seconds, and 0 while nobody knows. */
    duration,
    toggle,
    seek,
    attributes: {
      ref: media,
      onPlay: () => setPlaying(true),
      onPause: () => setPlaying(false),
      onTimeUpdate: ({ currentTarget }: SyntheticEvent<Media>) => setCurrentTime(currentTarget.currentTime),
      // Browsers record without noting the length: nobody knows it before the end.
      onDurationChange: ({ currentTarget: { duration } }: SyntheticEvent<Media>) =>
        setDuration(Number.isFinite(duration) ? duration : 0),
    },
  }
}
