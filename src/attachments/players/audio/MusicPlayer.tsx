import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { AttachmentAction } from '../../actions/AttachmentAction.tsx'
import type { ComposerFile } from '../../ComposerFile.ts'
import { PlayButton, PlayIcon } from '../PlayButton.tsx'
import { durationText, formatPlayTime } from '../playTime.ts'
import { MusicManagerStore, type MusicMetadata } from './MusicManagerStore.ts'

interface MusicPlayerProps {
  file: ComposerFile
  metadata?: MusicMetadata
  /** Read-only. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
  onToggle: () => void
}

/** The card of a song. All of them play through the `MusicManagerStore`. */
export const MusicPlayer = observer(function MusicPlayer({
  file,
  metadata = {},
  preview = false,
  onDelete,
  onToggle,
}: MusicPlayerProps) {
  const music = RootStore.Get(MusicManagerStore)
  const isPlaying = music.isPlaying && music.isCurrent(file)
  const duration = durationText(file, music.durations.get(file.preview))
  const { trackName, artists = [], coverUrl } = metadata
  const title = trackName || file.name
  const subtitle = artists.join(', ') || (isPlaying ? '' : duration)
  return (
    <div
      className="audio-item music-card"
      data-playing={isPlaying || undefined}
      data-cover={coverUrl && true}
    >
      {coverUrl && <img className="music-backdrop" src={coverUrl} alt="" referrerPolicy="no-referrer" />}
      <PlayButton isPlaying={isPlaying} name={title} onToggle={onToggle}>
        {coverUrl && <img src={coverUrl} alt="Album Cover" referrerPolicy="no-referrer" />}
        {coverUrl || isPlaying ? (
          <PlayIcon isPlaying={isPlaying} />
        ) : (
          <IconlyFlatIcon name="audio" width={16} />
        )}
      </PlayButton>
      <span className="music-text" title={title}>
        <b>{title}</b>
        {subtitle && <small>{subtitle}</small>}
        {isPlaying && <MusicProgress total={duration} />}
      </span>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </div>
  )
})

/** In milliseconds. */
const updateInterval = 100

interface MusicProgressProps {
  /** The duration. Empty if unknown. */
  total: string
}

/** The progress of the current song. It updates the slider's DOM node directly, without re-rendering. */
function MusicProgress({ total }: MusicProgressProps) {
  const { t } = useTranslation()
  const bar = useRef<HTMLInputElement>(null)
  const [time, setTime] = useState('0:00')
  const music = RootStore.Get(MusicManagerStore)

  const update = useEffectEvent(() => {
    const { currentTime, duration } = music.audioElement
    setTime(formatPlayTime(currentTime))
    if (!bar.current || !Number.isFinite(duration)) return
    bar.current.max = String(duration)
    bar.current.value = String(currentTime)
    bar.current.style.setProperty('--progress', `${(currentTime / duration) * 100}%`)
  })
  useEffect(() => {
    update()
    const timer = window.setInterval(update, updateInterval)
    return () => window.clearInterval(timer)
  }, [])

  return (
    <>
      <span className="play-time">
        {time} / {total || '0:00'}
      </span>
      <input
        ref={bar}
        type="range"
        className="media-range"
        aria-label={t('playback-progress')}
        aria-valuetext={time}
        min={0}
        // Until the duration is known. The default would be 100.
        max={0}
        step={0.01}
        defaultValue={0}
        onClick={(event) => event.stopPropagation()}
        onChange={({ target }) => music.seek(target.valueAsNumber)}
      />
    </>
  )
}
