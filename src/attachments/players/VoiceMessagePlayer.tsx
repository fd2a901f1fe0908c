import { useEffect, useState } from 'react'
import { AttachmentAction } from '../AttachmentAction.tsx'
import { attachmentFileUrl } from '../addresses/attachmentFileUrl.ts'
import type { ComposerFile } from '../ComposerFile.ts'
import { formatPlayTime } from './formatPlayTime.ts'
import { flatWaveform, loadWaveform } from './loadWaveform.ts'
import { PlayButton } from './PlayButton.tsx'
import { usePlayback } from './usePlayback.ts'
import { Waveform } from './Waveform.tsx'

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
