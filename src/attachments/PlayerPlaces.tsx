import type { ComposerFile } from './ComposerFile.ts'
import { foldedAudioCount } from './foldedAudioCount.ts'

/** Keeps the room of the players while they load, or the cards below would jump. */
export function PlayerPlaces({ files }: { files: readonly ComposerFile[] }) {
  const sounds = files.filter(({ previewType }) => previewType === 'audio')
  return (
    <>
      {files.map(({ previewType, preview }) =>
        previewType === 'video' ? <div key={preview} className="video-frame" /> : null,
      )}
      {sounds.length > 0 && (
        <div className="audio-list">
          {sounds.slice(0, foldedAudioCount).map(({ preview }) => (
            <div key={preview} className="audio-item" />
          ))}
          {sounds.length > foldedAudioCount && <div className="audio-toggle" />}
        </div>
      )}
    </>
  )
}
