import { observer } from 'mobx-react-lite'
import { RootStore } from '../../stores/RootStore.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { AttachmentAction } from '../AttachmentAction.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { durationText } from './audioFile.ts'
import { MusicManagerStore, type MusicMetadata } from './MusicManagerStore.ts'
import { MusicProgress } from './MusicProgress.tsx'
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
