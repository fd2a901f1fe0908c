import { observer } from 'mobx-react-lite'
import type { TrackMetadata } from '../../../contracts/music/trackMetadata.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { formatList } from '../../../texts/formatList.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { AttachmentAction } from '../../actions/AttachmentAction.tsx'
import type { ComposerFile } from '../../ComposerFile.ts'
import { PlayButton, PlayIcon } from '../PlayButton.tsx'
import { durationText } from '../playTime.ts'
import { MusicManagerStore } from './MusicManagerStore.ts'
import { MusicProgress } from './MusicProgress.tsx'

interface MusicPlayerProps {
  file: ComposerFile
  metadata?: TrackMetadata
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
  const { t } = useTranslation()
  const music = RootStore.Get(MusicManagerStore)
  const isPlaying = music.isPlaying && music.isCurrent(file)
  const duration = durationText(file, music.durations.get(file.preview))
  const { trackName, artists = [], coverUrl } = metadata
  const title = trackName || file.name
  const subtitle = formatList(artists) || (isPlaying ? '' : duration)
  return (
    <div
      className="audio-item music-card"
      data-playing={isPlaying || undefined}
      data-cover={coverUrl && true}
    >
      {coverUrl && <img className="music-backdrop" src={coverUrl} alt="" />}
      <PlayButton isPlaying={isPlaying} name={title} onToggle={onToggle}>
        {coverUrl && <img src={coverUrl} alt={t('album-cover')} />}
        {coverUrl || isPlaying ? (
          <PlayIcon isPlaying={isPlaying} />
        ) : (
          <IconlyFlatIcon name="audio" width={16} />
        )}
      </PlayButton>
      <span className="music-text" title={title}>
        <b>
          <bdi className="block truncate">{title}</bdi>
        </b>
        {subtitle && <small>{subtitle}</small>}
        {isPlaying && <MusicProgress total={duration} />}
      </span>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </div>
  )
})
