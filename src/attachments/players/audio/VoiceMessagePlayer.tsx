import { type SyntheticEvent, useEffect } from 'react'
import { AttachmentAction } from '../../actions/AttachmentAction.tsx'
import type { ComposerFile } from '../../ComposerFile.ts'
import { attachmentFileUrl } from '../../fileUrls.ts'
import { PlayButton } from '../PlayButton.tsx'
import { formatPlayTime } from '../playTime.ts'
import { usePlayback } from '../usePlayback.ts'
import { Waveform } from './Waveform.tsx'

interface VoiceMessagePlayerProps {
  file: ComposerFile
  /** Empty if unknown. */
  fileDuration: string
  /** Read-only. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

/** Where people have stopped listening, in seconds, by the address of the recording: they go on there after a look at another page. */
const places = new Map<string, number>()

/** Plays a voice recording. Give it a key: its state belongs to one file. */
export function VoiceMessagePlayer({
  file,
  fileDuration,
  preview = false,
  onDelete,
}: VoiceMessagePlayerProps) {
  const { isPlaying, currentTime, toggle, seek, mediaProps, ...media } = usePlayback<HTMLAudioElement>()
  const duration = media.duration || file.audioDurationSeconds || 0
  const { preview: address } = file
  useEffect(() => {
    const place = places.get(address)
    if (place) seek(place)
  }, [address, seek])
  const onTimeUpdate = (event: SyntheticEvent<HTMLAudioElement>) => {
    mediaProps.onTimeUpdate(event)
    places.set(address, event.currentTarget.currentTime)
  }
  return (
    <div className="audio-item voice-message">
      <audio
        {...mediaProps}
        src={file.preview ? attachmentFileUrl(file.preview) : undefined}
        preload={file.audioDurationSeconds ? 'none' : 'metadata'}
        onTimeUpdate={onTimeUpdate}
        onEnded={() => seek(0)}
      />
      <PlayButton isPlaying={isPlaying} onToggle={toggle} />
      <Waveform src={file.preview} currentTime={currentTime} duration={duration} onSeek={seek} />
      <span className="play-time">
        {isPlaying && currentTime > 0
          ? formatPlayTime(currentTime)
          : fileDuration || formatPlayTime(duration)}
      </span>
      <AttachmentAction file={file} preview={preview} onDelete={onDelete} />
    </div>
  )
}
