import type { ComposerFile } from '../ComposerFile.ts'

/** The number of audio files that a note shows before the list is expanded. */
export const collapsedAudioCount = 3

/** Reserves the height of the players while their code loads, to avoid a layout shift. */
export function PlayerPlaceholders({ files }: { files: readonly ComposerFile[] }) {
  const audioFiles = files.filter(({ previewType }) => previewType === 'audio')
  return (
    <>
      {files.map(({ previewType, preview }) =>
        previewType === 'video' ? <div key={preview} className="video-frame" /> : null,
      )}
      {audioFiles.length > 0 && (
        <div className="audio-list">
          {audioFiles.slice(0, collapsedAudioCount).map(({ preview }) => (
            <div key={preview} className="audio-item" />
          ))}
          {audioFiles.length > collapsedAudioCount && <div className="audio-toggle" />}
        </div>
      )}
    </>
  )
}
