import { SlateElement, type SlateElementProps } from 'platejs/static'
import type { ReactNode } from 'react'
import { safeLinkUrl, safeMediaUrl } from '../../../markdown/render/safeUrl.ts'
import { translations } from '../../../texts/translations.ts'
import { captionText } from '../../document/captionText.ts'
import type { CodeDrawing, Drawing, Media } from '../../document/document.ts'
import { mediaName } from '../../kinds/media/mediaName.ts'
import { blockSuggestion } from '../../marks/suggestions/suggestionData.ts'
import { StaticIcon } from './StaticIcon.tsx'

type Props = SlateElementProps<Media>

export const ImageElementStatic = (props: Props) => (
  <MediaElementStatic
    {...props}
    media={<img src={safeMediaUrl(props.element.url)} alt={captionText(props.element.caption)} />}
  />
)

export const VideoElementStatic = (props: Props) => (
  <MediaElementStatic
    {...props}
    // biome-ignore lint/a11y/useMediaCaption: uploaded videos have no captions
    media={<video src={safeMediaUrl(props.element.url)} controls preload="metadata" />}
  />
)

export const AudioElementStatic = (props: Props) => (
  <MediaElementStatic
    {...props}
    // biome-ignore lint/a11y/useMediaCaption: uploaded recordings have no captions
    media={<audio src={safeMediaUrl(props.element.url)} controls preload="metadata" />}
  />
)

/** The size, the alignment and the caption of a medium. */
function MediaElementStatic({ media, children, ...props }: Props & { media: ReactNode }) {
  const { align = 'center', width, caption } = props.element
  const text = captionText(caption)
  return (
    <SlateElement
      {...props}
      className="static-media"
      attributes={{ ...props.attributes, 'data-align': align }}
    >
      <figure contentEditable={false} style={{ width }}>
        {media}
        {text && <figcaption>{text}</figcaption>}
      </figure>
      {children}
    </SlateElement>
  )
}

export const FileElementStatic = ({ children, ...props }: Props) => (
  <SlateElement {...props} className="static-file">
    {/* biome-ignore lint/a11y/useSemanticElements: a real button could not download without a script */}
    <a
      contentEditable={false}
      href={safeLinkUrl(props.element.url)}
      download={mediaName(props.element)}
      target="_blank"
      rel="noopener noreferrer"
      role="button"
      data-removed={blockSuggestion(props.element)?.type === 'remove' || undefined}
    >
      <StaticIcon name="document" size={20} />
      <span>{mediaName(props.element)}</span>
    </a>
    {children}
  </SlateElement>
)

/** A page of another site. Its player would need scripts from there. */
export function EmbedElementStatic({ children, ...props }: Props) {
  const address = safeLinkUrl(props.element.sourceUrl ?? props.element.url)
  return (
    <SlateElement {...props}>
      <a contentEditable={false} href={address}>
        {address ?? props.element.url}
      </a>
      {children}
    </SlateElement>
  )
}

export const DrawingElementStatic = ({ children, ...props }: SlateElementProps<Drawing>) => (
  <SlateElement {...props} className="static-media">
    {props.element.src && <img src={safeMediaUrl(props.element.src)} alt={translations.t('drawing')} />}
    {children}
  </SlateElement>
)

/** The picture is drawn when the markup is complete: see `embedPictures`. */
export const CodeDrawingElementStatic = ({ children, ...props }: SlateElementProps<CodeDrawing>) => (
  <SlateElement {...props} className="static-media">
    <img data-diagram className="light" alt={props.element.data.code} />
    {children}
  </SlateElement>
)

/** Covers a block without text whose removal is suggested. */
export const VoidRemoveOverlayStatic = ({ editor, element }: SlateElementProps) =>
  editor.api.isVoid(element) && blockSuggestion(element)?.type === 'remove' ? (
    <span contentEditable={false} className="static-removed" data-slot="void-remove-suggestion">
      <StaticIcon name="close" size={20} />
    </span>
  ) : null
