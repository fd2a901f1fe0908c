import type { CSSProperties } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { AttachmentAction } from '../actions/AttachmentAction.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { attachmentFileUrl } from '../fileUrls.ts'
import { PlayIcon } from './PlayButton.tsx'
import { formatPlayTime } from './playTime.ts'
import { usePlayback } from './usePlayback.ts'

interface VideoAttachmentPlayerProps {
  file: ComposerFile
  /** Read-only. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

export function VideoAttachmentPlayer({ file, preview = false, onDelete }: VideoAttachmentPlayerProps) {
  const { t } = useTranslation()
  const { isPlaying, currentTime, duration, toggle, seek, mediaProps } = usePlayback<HTMLVideoElement>()
  const time = Math.min(currentTime, duration)
  const percentage = duration > 0 ? (time / duration) * 100 : 0
  const style: CSSProperties & Record<'--video-progress', string> = { '--video-progress': `${percentage}%` }
  const label = t(isPlaying ? 'pause-video' : 'play-video')
  return (
    // biome-ignore lint/a11y: not a control, it only keeps clicks next to one from opening the note
    <section
      className="video-frame"
      aria-label={file.name}
      data-playing={isPlaying || undefined}
      onPointerDown={stopPropagation}
      onClick={stopPropagation}
      onDoubleClick={stopPropagation}
    >
      <video
        {...mediaProps}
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
          aria-valuetext={formatPlayTime(time)}
          min={0}
          max={duration}
          step={0.01}
          value={time}
          style={style}
          onChange={({ target }) => seek(target.valueAsNumber)}
        />
        <span className="play-time">
          {formatPlayTime(time)} / {formatPlayTime(duration)}
        </span>
      </div>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </section>
  )
}
