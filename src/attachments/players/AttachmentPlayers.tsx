import type { ComposerFile } from '../ComposerFile.ts'
import { AttachmentTranscript } from './audio/AttachmentTranscript.tsx'
import { AudioAttachmentList } from './audio/AudioAttachmentList.tsx'
import { VideoAttachmentPlayer } from './VideoAttachmentPlayer.tsx'
import './players.css'

interface AttachmentPlayersProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** Read-only. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

/** The video and audio players of a note. */
export function AttachmentPlayers({ files, ...actions }: AttachmentPlayersProps) {
  const videos = files.filter(({ previewType }) => previewType === 'video')
  const audioFiles = files.filter(({ previewType }) => previewType === 'audio')
  return (
    <>
      {videos.map((file) => (
        <VideoAttachmentPlayer key={file.preview} file={file} {...actions} />
      ))}
      <AudioAttachmentList files={files} {...actions} />
      {audioFiles.map((file) => (
        <AttachmentTranscript key={file.preview} file={file} />
      ))}
    </>
  )
}
