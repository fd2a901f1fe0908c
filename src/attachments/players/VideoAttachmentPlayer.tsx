import type { CSSProperties } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { stay } from '../../ui/controls/stay.ts'
import { AttachmentAction } from '../AttachmentAction.tsx'
import { attachmentFileUrl } from '../addresses/attachmentFileUrl.ts'
import type { ComposerFile } from '../ComposerFile.ts'
import { formatPlayTime } from './formatPlayTime.ts'
import { PlayIcon } from './PlayButton.tsx'
import { usePlayback } from './usePlayback.ts'

interface VideoAttachmentPlayerProps {
  file: ComposerFile
  /** The note is only read. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

/** The card around a film opens when it is pressed. */
export function VideoAttachmentPlayer({ file, preview = false, onDelete }: VideoAttachmentPlayerProps) {
  const { t } = useTranslation()
  const { isPlaying, currentTime, duration, toggle, seek, attributes } = usePlayback<HTMLVideoElement>()
  const place = Math.min(currentTime, duration)
  const played = duration > 0 ? (place / duration) * 100 : 0
  const progress: CSSProperties & Record<'--video-progress', string> = { '--video-progress': `${played}%` }
  const label = t(isPlaying ? 'pause-video' : 'play-video')
  return (
    // biome-ignore lint/a11y: no control, it only keeps a press beside one from opening the note
    <section
      className="video-frame"
      aria-label={file.name}
      data-playing={isPlaying || undefined}
      onPointerDown={stay}
      onClick={stay}
      onDoubleClick={stay}
    >
      <video
        {...attributes}
        src={file.preview ? attachmentFileUrl(file.preview) : undefined}
        preload="metadata"
        playsInline
        onClick={toggle}
      />
      {!isPlaying && (
        <button type="button" className="video-start" aria-label={label} onClick={toggle}>
          <PlayIcon isPlaying={false} size={24} />
        </button>
      )}
      <div className="video-bar">
        <button type="button" className="video-toggle" aria-label={label} onClick={toggle}>
          <PlayIcon isPlaying={isPlaying} />
        </button>
        <input
          type="range"
          className="media-range quenzo-video-range"
          aria-label={t('video-progress')}
          aria-valuetext={formatPlayTime(place)}
          min={0}
          max={duration}
          step={0.01}
          value={place}
          style={progress}
          onChange={({ target }) => seek(target.valueAsNumber)}
        />
        <span className="play-time">
          {formatPlayTime(place)} / {formatPlayTime(duration)}
        </span>
      </div>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </section>
  )
}
