import './mediaElements.css'
import { PathApi } from 'platejs'
import { useEffect, useMemo, useRef } from 'react'
import { formatFileSize } from '../../../texts/formatFileSize.ts'
import { formatPercent } from '../../../texts/formatPercent.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import type { Placeholder } from '../../document/document.ts'
import { widthOfNew } from '../../markdown/normalizeEditorValue.ts'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { insertMedia, uploadIntoPlaceholder } from '../../writing/media/insertMedia.ts'
import { type MediaUpload, useMediaUpload } from '../../writing/media/mediaUploads.ts'

const contents: Record<Placeholder['mediaType'], { accept: string; text: string; icon: EditorIconName }> = {
  audio: { accept: 'audio/*', text: 'add-audio-file', icon: 'audio' },
  file: { accept: '*', text: 'add-file', icon: 'document' },
  img: { accept: 'image/*', text: 'add-image', icon: 'image' },
  video: { accept: 'video/*', text: 'add-video', icon: 'play' },
}

/** The place of a file in the text, while it uploads or after that has failed. */
export function PlaceholderElement({ editor, element, attributes, children }: ElementProps<Placeholder>) {
  const { t } = useTranslation()
  const { mediaType, placeholderId } = element
  const upload = useMediaUpload(placeholderId)
  const isSelected = useIsSelected(editor, element)
  const picker = useRef<HTMLInputElement>(null)
  const { accept, text, icon } = contents[mediaType]

  const pick = ([file, ...others]: File[]) => {
    if (!file) return
    void uploadIntoPlaceholder(editor, element, file)
    const path = editor.api.findPath(element)
    if (path && others.length > 0) insertMedia(editor, others, PathApi.next(path))
  }
  return (
    <div {...attributes} data-placeholder-id={placeholderId}>
      <div
        contentEditable={false}
        className="media media-placeholder"
        data-selected={isSelected || undefined}
        style={upload && widthOfNew(mediaType)}
      >
        {upload ? (
          <Uploading upload={upload} icon={icon} isPicture={mediaType === 'img'} />
        ) : (
          <button type="button" className="media-pick" onClick={() => picker.current?.click()}>
            <EditorIcon name={icon} width={20} />
            {t(text)}
          </button>
        )}
        <input
          ref={picker}
          type="file"
          multiple
          hidden
          accept={accept}
          aria-label={t(text)}
          onChange={({ target }) => {
            pick([...(target.files ?? [])])
            // Otherwise the same file could not be chosen again.
            target.value = ''
          }}
        />
      </div>
      {children}
    </div>
  )
}

interface UploadingProps {
  upload: MediaUpload
  icon: EditorIconName
  isPicture: boolean
}

function Uploading({ upload: { file, progress }, icon, isPicture }: UploadingProps) {
  const status = (
    <span className="media-progress" role="status">
      <LoadingIcon size={14} />
      {formatPercent(progress)}
    </span>
  )
  if (isPicture) {
    return (
      <>
        <LocalPicture file={file} />
        {progress < 100 && status}
      </>
    )
  }
  return (
    <div className="media-pick">
      <EditorIcon name={icon} width={20} />
      <span>
        <bdi>{file.name}</bdi>
        <small>
          {formatFileSize(file.size)} – {status}
        </small>
      </span>
    </div>
  )
}

/** The picked picture, before anybody has stored it. */
function LocalPicture({ file }: { file: File }) {
  const address = useMemo(() => URL.createObjectURL(file), [file])
  useEffect(() => () => URL.revokeObjectURL(address), [address])
  return <img src={address} alt={file.name} />
}
