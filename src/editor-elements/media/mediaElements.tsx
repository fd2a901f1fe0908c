import { sanitizeUrl } from 'platejs'
import type { Media } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'
import { apiUrl } from '../../startup/transport/apiOrigin.ts'
import { MediaElement } from './MediaElement.tsx'

type Props = ElementProps<Media>

const fileName = ({ url, name }: Media) => name || decodeURI(url.split('/').at(-1) ?? url)

/** Only addresses that a browser can open: anything else in a stored note could be a script. */
const linkTo = ({ url }: Media) =>
  sanitizeUrl(apiUrl(url), { allowedSchemes: ['http', 'https'] }) || undefined

export const ImageElement = (props: Props) => (
  <MediaElement
    {...props}
    shown={
      <img
        src={apiUrl(props.element.url)}
        alt={props.element.caption?.map(({ text }) => text).join('') ?? ''}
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
        {fileName(props.element)}
      </a>
    }
  />
)
