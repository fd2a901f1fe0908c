import { AttachmentReorderList } from './AttachmentReorderList.tsx'
import type { ComposerFile } from './ComposerFile.ts'
import { PlayerPlaceholders } from './players/PlayerPlaceholders.tsx'
import { FileTile } from './previews/FileTile.tsx'
import { ImageRender, type ImageRenderProps } from './previews/ImageRender.tsx'
import { lazyModule, useLazyModule } from './useLazyModule.ts'
import './attachments.css'

const attachmentPlayers = lazyModule(
  async () => (await import('./players/AttachmentPlayers.tsx')).AttachmentPlayers,
)

const isPlayable = ({ previewType }: ComposerFile) => previewType === 'video' || previewType === 'audio'

/** All files of a note: images, then video and audio players, then other files. */
export function AttachmentRender(props: ImageRenderProps) {
  const { files, preview = false, onDelete, onReorder } = props
  const playable = files.filter(isPlayable)
  const AttachmentPlayers = useLazyModule(attachmentPlayers, playable.length > 0)
  const renderTile = (file: ComposerFile) => <FileTile file={file} preview={preview} onDelete={onDelete} />
  return (
    <div className="attachment-container">
      <ImageRender {...props} />
      {AttachmentPlayers && <AttachmentPlayers files={playable} preview={preview} onDelete={onDelete} />}
      {AttachmentPlayers === undefined && <PlayerPlaceholders files={playable} />}
      <div className="attachment-file-cq">
        {/* If the players can't be loaded, the files can still be downloaded. */}
        {AttachmentPlayers === null && (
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
