import { type SyntheticEvent, useCallback, useRef, useState } from 'react'
import { playMedia } from './playMedia.ts'

/** Playback state and controls of a media element, which must receive `mediaProps`. */
export function usePlayback<Media extends HTMLMediaElement>() {
  const media = useRef<Media>(null)
  const [isPlaying, setPlaying] = useState(false)
  const [currentTime, setCurrentTime] = useState(0)
  const [duration, setDuration] = useState(0)

  const toggle = useCallback(() => {
    const element = media.current
    if (!element) return
    // Without a source, `play` would never settle.
    if (!element.src) return console.error(`Invalid ${element.localName} source`)
    if (element.paused) void playMedia(element)
    else element.pause()
  }, [])

  const seek = useCallback((seconds: number) => {
    if (!media.current) return
    media.current.currentTime = seconds
    // The element only fires an event once it has finished seeking.
    setCurrentTime(seconds)
  }, [])

  return {
    isPlaying,
    currentTime,
    /** In seconds, 0 if unknown. */
    duration,
    toggle,
    seek,
    mediaProps: {
      ref: media,
      onPlay: () => setPlaying(true),
      onPause: () => setPlaying(false),
      onTimeUpdate: ({ currentTarget }: SyntheticEvent<Media>) => setCurrentTime(currentTarget.currentTime),
      // Infinite until the end for recordings made by browsers, which do not contain their duration.
      onDurationChange: ({ currentTarget: { duration } }: SyntheticEvent<Media>) =>
        setDuration(Number.isFinite(duration) ? duration : 0),
    },
  }
}
