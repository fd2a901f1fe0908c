import { sanitizeUrl } from 'platejs'
import type { CSSProperties, ReactNode } from 'react'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { captionText } from '../../captionText.ts'
import type { Media } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'

type Props = ElementProps<Media>

function fileName({ url }: Media): string {
  const written = url.slice(url.lastIndexOf('/') + 1)
  try {
    return decodeURI(written)
  } catch {
    // As in "100%.pdf", where the sign stands for itself.
    return written
  }
}

/** Only addresses that a browser can open: anything else in a stored note could be a script. */
const linkTo = ({ url }: Media) =>
  sanitizeUrl(apiUrl(url), { allowedSchemes: ['http', 'https'] }) || undefined

export const ImageElement = (props: Props) => (
  <MediaElement
    {...props}
    shown={
      <img
        src={apiUrl(props.element.url)}
        alt={captionText(props.element.caption)}
        title={props.element.title}
        loading="lazy"
        draggable={false}
      />
    }
  />
)

export const VideoElement = (props: Props) => (
  // biome-ignore lint/a11y/useMediaCaption: people's own films have none
  <MediaElement {...props} shown={<video src={apiUrl(props.element.url)} controls preload="metadata" />} />
)

export const AudioElement = (props: Props) => (
  // biome-ignore lint/a11y/useMediaCaption: people's own recordings have none
  <MediaElement {...props} shown={<audio src={apiUrl(props.element.url)} controls preload="metadata" />} />
)

/** A file, or another site's player, by its link. */
export const FileElement = (props: Props) => (
  <MediaElement
    {...props}
    shown={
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

/** The frame of whatever is shown but not written: its size, its place and its caption. */
function MediaElement({
  editor,
  attributes,
  element,
  children,
  shown,
}: ElementProps<Media> & { shown: ReactNode }) {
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
        {shown}
        {caption && <figcaption>{caption}</figcaption>}
      </figure>
      {children}
    </div>
  )
}
