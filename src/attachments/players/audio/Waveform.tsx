import { type KeyboardEvent, type MouseEvent, useEffect, useState } from 'react'
import { clamp } from '../../../platform/clamp.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { isLocalFile } from '../../fileUrls.ts'
import { formatPlayTime } from '../playTime.ts'

interface WaveformProps {
  /** URL of the recording. */
  src: string
  /** In seconds. */
  currentTime: number
  /** In seconds, 0 if unknown. */
  duration: number
  onSeek: (seconds: number) => void
}

/** A progress slider that shows a recording's volume as bars. */
export function Waveform({ src, currentTime, duration, onSeek }: WaveformProps) {
  const { t } = useTranslation()
  const peaks = usePeaks(src)
  const progress = duration > 0 ? Math.min(1, currentTime / duration) : 0

  const onClick = (event: MouseEvent) => {
    event.stopPropagation()
    const { left, width } = event.currentTarget.getBoundingClientRect()
    if (duration > 0) onSeek(duration * Math.min(1, Math.max(0, (event.clientX - left) / width)))
  }
  const onKeyDown = (event: KeyboardEvent) => {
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
      aria-valuenow={Math.round(progress * 100)}
      aria-valuetext={formatPlayTime(currentTime)}
      onClick={onClick}
      onKeyDown={onKeyDown}
    >
      {peaks.map((peak, bar) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: bars never move
          key={bar}
          data-played={(bar + 0.5) / peaks.length <= progress || undefined}
          style={{ height: Math.round(5 + peak * 15) }}
        />
      ))}
    </div>
  )
}

/** In seconds. */
const seekStep = 5

/** Returns the time to which a key on the slider seeks, or undefined for other keys. */
export function seekByKey(key: string, currentTime: number, duration: number): number | undefined {
  const target = {
    Home: 0,
    End: duration,
    ArrowLeft: currentTime - seekStep,
    ArrowRight: currentTime + seekStep,
  }[key]
  return target === undefined ? undefined : clamp(target, 0, duration)
}

const barCount = 28

/** Silence still shows a thin bar. */
const minPeak = 0.08

/** Shown until the recording is decoded, or if that fails. */
const flatWaveform: readonly number[] = Array(barCount).fill(minPeak)

function usePeaks(src: string): readonly number[] {
  const [peaks, setPeaks] = useState(flatWaveform)
  useEffect(() => {
    if (!src) return
    let isMounted = true
    loadWaveform(src).then(
      (loaded) => isMounted && setPeaks(loaded),
      (error) => console.warn('The waveform could not be loaded:', error),
    )
    return () => {
      isMounted = false
    }
  }, [src])
  return peaks
}

const cache = new Map<string, Promise<number[]>>()

/** Memoized: cards mount again whenever users scroll to them. */
export function loadWaveform(src: string): Promise<number[]> {
  const cached = cache.get(src)
  if (cached) return cached
  const waveform = decodeWaveform(src)
  cache.set(src, waveform)
  waveform.catch(() => cache.delete(src))
  return waveform
}

/** In Hz, the lowest rate that all browsers support: at the usual rate, an hour would take a gigabyte of memory. */
const sampleRate = 8000

async function decodeWaveform(src: string): Promise<number[]> {
  const response = isLocalFile(src) ? await fetch(src) : await fetch(apiUrl(src), { credentials: 'include' })
  if (!response.ok) throw new Error(`The recording could not be loaded (${response.status})`)
  const decoder = new OfflineAudioContext(1, 1, sampleRate)
  const audio = await decoder.decodeAudioData(await response.arrayBuffer())
  return computeWaveformPeaks(audio.getChannelData(0), barCount)
}

/** Returns the peak volume of each of `count` sections, relative to the loudest one. */
export function computeWaveformPeaks(samples: ArrayLike<number>, count: number): number[] {
  const startOf = (bar: number) => Math.floor((bar * samples.length) / count)
  const peaks = Array.from({ length: count }, (_, bar) =>
    peakBetween(samples, startOf(bar), Math.max(startOf(bar) + 1, startOf(bar + 1))),
  )
  const loudest = Math.max(0.001, ...peaks)
  return peaks.map((peak) => Math.min(1, Math.max(minPeak, peak / loudest)))
}

/** Reading all samples of a long recording would block the page. */
const samplesPerBar = 256

function peakBetween(samples: ArrayLike<number>, start: number, end: number): number {
  const stride = Math.max(1, Math.floor((end - start) / samplesPerBar))
  let peak = 0
  for (let index = start; index < end; index += stride) peak = Math.max(peak, Math.abs(samples[index] ?? 0))
  return peak
}
