import { type KeyboardEvent, type MouseEvent, useEffect, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { AttachmentAction } from '../AttachmentAction.tsx'
import { attachmentFileUrl } from '../addresses/attachmentFileUrl.ts'
import { isLocalFile } from '../addresses/fileAddress.ts'
import type { ComposerFile } from '../ComposerFile.ts'
import { computeWaveformPeaks, lowestPeak } from './computeWaveformPeaks.ts'
import { formatPlayTime } from './formatPlayTime.ts'
import { PlayButton } from './PlayButton.tsx'
import { seekByKey } from './seekByKey.ts'
import { usePlayback } from './usePlayback.ts'

interface VoiceMessagePlayerProps {
  file: ComposerFile
  /** Empty while it is not known. */
  fileDuration: string
  /** The note is only read. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

function useWaveform(preview: string): readonly number[] {
  const [peaks, setPeaks] = useState(flatWaveform)
  useEffect(() => {
    if (!preview) return
    let isShown = true
    loadWaveform(preview).then(
      (loaded) => isShown && setPeaks(loaded),
      (error) => console.warn('The recording keeps its flat bars:', error),
    )
    return () => {
      isShown = false
    }
  }, [preview])
  return peaks
}

/** What somebody has said into their note. Another recording needs a player of its own: give it a key. */
export function VoiceMessagePlayer({
  file,
  fileDuration,
  preview = false,
  onDelete,
}: VoiceMessagePlayerProps) {
  const peaks = useWaveform(file.preview)
  const { isPlaying, currentTime, toggle, seek, attributes, ...media } = usePlayback<HTMLAudioElement>()
  const duration = media.duration || file.audioDurationSeconds || 0
  return (
    <div className="audio-item voice-message">
      <audio
        {...attributes}
        src={file.preview ? attachmentFileUrl(file.preview) : undefined}
        preload={file.audioDurationSeconds ? 'none' : 'metadata'}
        onEnded={() => seek(0)}
      />
      <PlayButton isPlaying={isPlaying} onToggle={toggle} />
      <Waveform peaks={peaks} currentTime={currentTime} duration={duration} onSeek={seek} />
      <span className="play-time">
        {isPlaying && currentTime > 0
          ? formatPlayTime(currentTime)
          : fileDuration || formatPlayTime(duration)}
      </span>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </div>
  )
}

const barCount = 28

/** What stands in until a recording is read, or where it can't be. */
const flatWaveform: readonly number[] = Array(barCount).fill(lowestPeak)

/** Samples a second, the fewest that every browser takes: an hour at the usual rate would need a gigabyte. */
const sampleRate = 8000

const waveforms = new Map<string, Promise<number[]>>()

async function readWaveform(preview: string): Promise<number[]> {
  const response = isLocalFile(preview)
    ? await fetch(preview)
    : await fetch(apiUrl(preview), { credentials: 'include' })
  if (!response.ok) throw new Error(`The recording could not be loaded (${response.status})`)
  const decoder = new OfflineAudioContext(1, 1, sampleRate)
  const sound = await decoder.decodeAudioData(await response.arrayBuffer())
  return computeWaveformPeaks(sound.getChannelData(0), barCount)
}

/** The peaks of a recording. Cards come and go while people scroll: each recording is read once. */
export function loadWaveform(preview: string): Promise<number[]> {
  const known = waveforms.get(preview)
  if (known) return known
  const reading = readWaveform(preview)
  waveforms.set(preview, reading)
  reading.catch(() => waveforms.delete(preview))
  return reading
}

interface WaveformProps {
  peaks: readonly number[]
  /** Seconds, and 0 while the duration is not known. */
  currentTime: number
  duration: number
  onSeek: (seconds: number) => void
}

/** A recording as bars, which fill while it plays. People press where they want to listen. */
function Waveform({ peaks, currentTime, duration, onSeek }: WaveformProps) {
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
