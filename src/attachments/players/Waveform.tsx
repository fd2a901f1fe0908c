import type { KeyboardEvent, MouseEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { formatPlayTime } from './formatPlayTime.ts'
import { seekByKey } from './seekByKey.ts'

interface WaveformProps {
  peaks: readonly number[]
  /** Seconds, and 0 while the duration is not known. */
  currentTime: number
  duration: number
  onSeek: (seconds: number) => void
}

/** A recording as bars, which fill while it plays. People press where they want to listen. */
export function Waveform({ peaks, currentTime, duration, onSeek }: WaveformProps) {
  const { t } = useTranslation()
  const played = duration > 0 ? Math.min(1, currentTime / duration) : 0

  const press = (event: MouseEvent) => {
    event.stopPropagation()
    const { left, width } = event.currentTarget.getBoundingClientRect()
    if (duration > 0) onSeek(duration * Math.min(1, Math.max(0, (event.clientX - left) / width)))
  }
  const move = (event: KeyboardEvent) => {
    const seconds = seekByKey(event.key, currentTime, duration)
    if (seconds === undefined) return
    event.preventDefault()
    if (duration > 0) onSeek(seconds)
  }
  return (
    <div
      role="slider"
      tabIndex={0}
      className="waveform"
      aria-label={t('playback-progress')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(played * 100)}
      aria-valuetext={formatPlayTime(currentTime)}
      onClick={press}
      onKeyDown={move}
    >
      {peaks.map((peak, bar) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: a bar is its place
          key={bar}
          data-played={(bar + 0.5) / peaks.length <= played || undefined}
          style={{ height: Math.round(5 + peak * 15) }}
        />
      ))}
    </div>
  )
}
