import { sanitizeUrl } from 'platejs'
import type { CSSProperties, ReactNode } from 'react'
import { NoteImage } from '../../markdown/elements/MarkdownImage.tsx'
import { safeMediaUrl } from '../../markdown/render/safeUrl.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { captionText } from '../document/captionText.ts'
import type { Media } from '../document/document.ts'
import type { ElementProps } from '../surface/ElementProps.ts'
import { useIsSelected } from '../surface/selectedVoids.ts'

type Props = ElementProps<Media>

export function ImageElement(props: Props) {
  const { url, caption, title } = props.element
  const src = safeMediaUrl(url)
  const image = <NoteImage src={src} alt={captionText(caption)} title={title} draggable={false} />
  return <MediaElement {...props} media={src ? image : <HeldBack url={url} />} />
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

/** A file or an embedded player, shown as a link. */
export const FileElement = (props: Props) => (
  <MediaElement
    {...props}
    media={
      <a href={linkTo(props.element)} target="_blank" rel="noopener noreferrer" className="file">
        {props.element.name || fileName(props.element)}
      </a>
    }
  />
)

const margins: Record<string, CSSProperties> = {
  left: { marginInline: '0 auto' },
  right: { marginInline: 'auto 0' },
}

/** The size, the alignment and the caption of all media. */
function MediaElement({
  editor,
  attributes,
  element,
  children,
  media,
}: ElementProps<Media> & { media: ReactNode }) {
  const isSelected = useIsSelected(editor, element)
  const caption = captionText(element.caption)
  return (
    <div {...attributes}>
      <figure
        contentEditable={false}
        className="media"
        data-selected={isSelected || undefined}
        style={{ width: element.width, ...margins[element.align ?? ''] }}
      >
        {media}
        {caption && <figcaption>{caption}</figcaption>}
      </figure>
      {children}
    </div>
  )
}

function fileName({ url }: Media): string {
  const name = url.slice(url.lastIndexOf('/') + 1)
  try {
    return decodeURI(name)
  } catch {
    // An unescaped "%", as in "100%.pdf".
    return name
  }
}

/** Allows only http addresses: others in a note could run a script. */
const linkTo = ({ url }: Media) =>
  sanitizeUrl(apiUrl(url), { allowedSchemes: ['http', 'https'] }) || undefined
