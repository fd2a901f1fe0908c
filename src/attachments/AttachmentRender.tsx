import { AttachmentReorderList } from './AttachmentReorderList.tsx'
import type { ComposerFile } from './ComposerFile.ts'
import { FileTile } from './FileTile.tsx'
import { ImageRender, type ImageRenderProps } from './ImageRender.tsx'
import { lateCode, useLateCode } from './lateCode.ts'
import { PlayerPlaces } from './PlayerPlaces.tsx'

const mediaAttachments = lateCode(
  async () => (await import('./players/MediaAttachments.tsx')).MediaAttachments,
)

const isPlayable = ({ previewType }: ComposerFile) => previewType === 'video' || previewType === 'audio'

/** All files of a note, by their kinds. */
export function AttachmentRender(props: ImageRenderProps) {
  const { files, preview = false, onDelete, onReorder } = props
  const playable = files.filter(isPlayable)
  const MediaAttachments = useLateCode(mediaAttachments, playable.length > 0)
  const showTile = (file: ComposerFile) => <FileTile file={file} preview={preview} onDelete={onDelete} />
  return (
    <div className="attachment-container">
      <ImageRender {...props} />
      {MediaAttachments && <MediaAttachments files={playable} preview={preview} onDelete={onDelete} />}
      {MediaAttachments === undefined && <PlayerPlaces files={playable} />}
      <div className="attachment-file-cq">
        {/* Without players people can still take their films and songs with them. */}
        {MediaAttachments === null && (
          <ul className="attachment-file-grid">
            {playable.map((file) => (
              <li key={file.preview}>{showTile(file)}</li>
            ))}
          </ul>
        )}
        <AttachmentReorderList
          files={files}
          type="other"
          preview={preview}
          className={preview ? 'attachment-file-grid' : 'attachment-row'}
          renderItem={showTile}
          onReorder={onReorder}
        />
      </div>
    </div>
  )
}
