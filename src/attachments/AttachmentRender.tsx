import { onDemand, useCode } from '../ui/onDemand.tsx'
import { useDelayedFlag } from '../ui/useDelayedFlag.ts'
import { AttachmentReorderList } from './AttachmentReorderList.tsx'
import type { ComposerFile } from './ComposerFile.ts'
import { PlayerPlaceholders } from './players/PlayerPlaceholders.tsx'
import { FileTile } from './previews/FileTile.tsx'
import { ImageRender, type ImageRenderProps } from './previews/ImageRender.tsx'
import './attachments.css'

const AttachmentPlayers = onDemand(
  async () => (await import('./players/AttachmentPlayers.tsx')).AttachmentPlayers,
)

const isPlayable = ({ previewType }: ComposerFile) => previewType === 'video' || previewType === 'audio'

/** Milliseconds until files whose players are still loading are offered for download. */
const patience = 3000

/** All files of a note: images, then video and audio players, then other files. */
export function AttachmentRender(props: ImageRenderProps) {
  const { files, preview = false, onDelete, onReorder } = props
  const playable = files.filter(isPlayable)
  const isLoaded = useCode(playable.length > 0 ? AttachmentPlayers : undefined, {})
  const isLate = useDelayedFlag(!isLoaded, patience)
  const renderTile = (file: ComposerFile) => <FileTile file={file} preview={preview} onDelete={onDelete} />
  return (
    <div className="attachment-container">
      <ImageRender {...props} />
      {isLoaded && playable.length > 0 && (
        <AttachmentPlayers files={playable} preview={preview} onDelete={onDelete} />
      )}
      {!isLoaded && !isLate && <PlayerPlaceholders files={playable} />}
      <div className="attachment-file-cq">
        {!isLoaded && isLate && (
          <ul className="attachment-file-grid">
            {playable.map((file) => (
              <li key={file.preview}>{renderTile(file)}</li>
            ))}
          </ul>
        )}
        <AttachmentReorderList
          files={files}
          type="other"
          preview={preview}
          className={preview ? 'attachment-file-grid' : 'attachment-row'}
          renderItem={renderTile}
          onReorder={onReorder}
        />
      </div>
    </div>
  )
}
