import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { AttachmentAction } from '../AttachmentAction.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { durationText } from './audioFile.ts'
import { formatPlayTime } from './formatPlayTime.ts'
import { MusicManagerStore, type MusicMetadata } from './MusicManagerStore.ts'
import { PlayButton, PlayIcon } from './PlayButton.tsx'

interface MusicCardProps {
  file: ComposerFile
  metadata?: MusicMetadata
  /** The note is only read. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
  onToggle: () => void
}

export const MusicCard = observer(function MusicCard({
  file,
  metadata = {},
  preview = false,
  onDelete,
  onToggle,
}: MusicCardProps) {
  const music = RootStore.Get(MusicManagerStore)
  const isPlaying = music.isPlaying && music.isCurrent(file)
  const duration = durationText(file, music.durations.get(file.preview))
  const { trackName, artists = [], coverUrl } = metadata
  const title = trackName || file.name
  const below = artists.join(', ') || (isPlaying ? '' : duration)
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
        {below && <small>{below}</small>}
        {isPlaying && <MusicProgress total={duration} />}
      </span>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </div>
  )
})

/** Milliseconds. */
const tick = 100

interface MusicProgressProps {
  /** How long the song lasts; empty while nobody knows. */
  total: string
}

/** How far the song has come that plays now. The bar moves without a new rendering of its card. */
function MusicProgress({ total }: MusicProgressProps) {
  const { t } = useTranslation()
  const bar = useRef<HTMLInputElement>(null)
  const [time, setTime] = useState('0:00')
  const music = RootStore.Get(MusicManagerStore)

  const show = useEffectEvent(() => {
    const { currentTime, duration } = music.audioElement
    setTime(formatPlayTime(currentTime))
    if (!bar.current || !Number.isFinite(duration)) return
    bar.current.max = String(duration)
    bar.current.value = String(currentTime)
    bar.current.style.setProperty('--progress', `${(currentTime / duration) * 100}%`)
  })
  useEffect(() => {
    show()
    const timer = window.setInterval(show, tick)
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
        // No room to move in until the duration is known: left out, it would be 100 seconds.
        max={0}
        step={0.01}
        defaultValue={0}
        onClick={(event) => event.stopPropagation()}
        onChange={({ target }) => music.seek(target.valueAsNumber)}
      />
    </>
  )
}
