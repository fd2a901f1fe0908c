import type { ComposerFile } from '../ComposerFile.ts'
import { AudioAttachmentList } from './AudioAttachmentList.tsx'
import { AttachmentTranscript } from './transcript/AttachmentTranscript.tsx'
import { VideoAttachmentPlayer } from './VideoAttachmentPlayer.tsx'
import './media.css'

interface MediaAttachmentsProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** The note is only read. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

/** What plays among a note's files. */
export function MediaAttachments({ files, ...actions }: MediaAttachmentsProps) {
  const films = files.filter(({ previewType }) => previewType === 'video')
  return (
    <>
      {films.map((file) => (
        <VideoAttachmentPlayer key={file.preview} file={file} {...actions} />
      ))}
      <AudioAttachmentList files={files} {...actions} />
      {files
        .filter(({ previewType }) => previewType === 'audio')
        .map((file) => (
          <AttachmentTranscript key={file.preview} file={file} />
        ))}
    </>
  )
}
