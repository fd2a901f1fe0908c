import './mediaElements.css'
import type { CSSProperties, ReactNode } from 'react'
import { NoteImage } from '../../../markdown/elements/MarkdownImage.tsx'
import { useFileWidth } from '../../../markdown/elements/useFileWidth.ts'
import { safeLinkUrl, safeMediaUrl } from '../../../markdown/render/safeUrl.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { captionText } from '../../document/captionText.ts'
import type { Media } from '../../document/document.ts'
import { defaultWidth } from '../../markdown/normalizeEditorValue.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { useSelectedKey } from '../../surface/useSelectedKey.ts'
import { Caption } from './Caption.tsx'
import { CoverMark } from './CoverMark.tsx'
import { EmbeddedPage } from './EmbeddedPage.tsx'
import { mediaName } from './mediaName.ts'
import { openPreview } from './mediaPreview.ts'

type Props = ElementProps<Media>

/** A click or Enter enlarges the picture. A click selects it too. */
export function ImageElement(props: Props) {
  const { t } = useTranslation()
  const { editor, element } = props
  const src = safeMediaUrl(element.url)
  const { fileWidth, onLoad } = useFileWidth()
  const open = () => openPreview(editor, element)
  useSelectedKey(editor, useIsSelected(editor, element) && !!src, 'Enter', open)
  const image = (
    <button type="button" className="media-open" aria-label={t('preview')} onClick={open}>
      <NoteImage
        src={src}
        alt={captionText(element.caption)}
        title={element.title}
        width={element.initialWidth}
        height={element.initialHeight}
        draggable={false}
        onLoad={onLoad}
      />
    </button>
  )
  return (
    <MediaElement
      {...props}
      maxWidth={element.width === defaultWidth ? fileWidth : undefined}
      media={
        src ? (
          <>
            {image}
            <CoverMark url={element.url} />
          </>
        ) : (
          <HeldBack url={element.url} />
        )
      }
    />
  )
}

export function VideoElement(props: Props) {
  const src = safeMediaUrl(props.element.url)
  // biome-ignore lint/a11y/useMediaCaption: uploaded videos have no captions
  const video = <video src={src} controls preload="metadata" />
  return <MediaElement {...props} media={src ? video : <HeldBack url={props.element.url} />} />
}

export function AudioElement(props: Props) {
  const src = safeMediaUrl(props.element.url)
  // biome-ignore lint/a11y/useMediaCaption: uploaded recordings have no captions
  const audio = <audio src={src} controls preload="metadata" />
  return <MediaElement {...props} media={src ? audio : <HeldBack url={props.element.url} />} />
}

/** The address of a file that is not safe to load. */
const HeldBack = ({ url }: Pick<Media, 'url'>) => <span className="file">{url}</span>

export function FileElement(props: Props) {
  const { element } = props
  const name = mediaName(element)
  const link = (
    <a
      href={safeLinkUrl(element.url)}
      download={name}
      target="_blank"
      rel="noopener noreferrer"
      className="file"
    >
      <EditorIcon name="document" width={20} />
      <bdi>{name}</bdi>
    </a>
  )
  return <MediaElement {...props} media={link} />
}

export const EmbedElement = (props: Props) => (
  <MediaElement {...props} media={<EmbeddedPage url={props.element.url} />} />
)

const margins: Record<string, CSSProperties> = {
  left: { marginLeft: 0, marginRight: 'auto' },
  right: { marginLeft: 'auto', marginRight: 0 },
}

/** The size, the alignment and the caption of all media. */
function MediaElement({
  editor,
  attributes,
  element,
  children,
  media,
  maxWidth,
}: ElementProps<Media> & { media: ReactNode; maxWidth?: number }) {
  const isSelected = useIsSelected(editor, element)
  const margin = margins[element.align ?? '']
  return (
    <div {...attributes}>
      <figure
        contentEditable={false}
        className="media"
        data-media={element.type}
        data-selected={isSelected || undefined}
        style={{ width: element.width, ...margin }}
      >
        {/* The tools of the medium under the pointer are rendered into this element. */}
        <div className="media-frame" style={{ maxWidth, ...margin }}>
          {media}
        </div>
        <Caption {...{ editor, element, isSelected }} />
      </figure>
      {children}
    </div>
  )
}
