import { pagePicture } from '../../markdown/elements/MarkdownImage.tsx'
import { usePhotoViewer } from '../../markdown/photos/usePhotoViewer.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { attachmentSize, type PublicAttachment, publicAttachmentKind } from './publicAttachmentKind.ts'

export function PublicAttachmentList({ attachments }: { attachments: readonly PublicAttachment[] }) {
  const { t } = useTranslation()
  const images = attachments.filter((file) => publicAttachmentKind(file) === 'image')
  const { open, viewer } = usePhotoViewer(images.map(({ path, name }) => ({ src: apiUrl(path), alt: name })))
  if (attachments.length === 0) return null
  return (
    <section className="shared-attachments" aria-label={t('article-attachments')}>
      {attachments.map((file) => {
        const { id, name, path, size } = file
        const address = apiUrl(path)
        switch (publicAttachmentKind(file)) {
          case 'image':
            return (
              <button
                key={id}
                type="button"
                aria-label={t('enlarge-image', { name })}
                onClick={() => open(images.indexOf(file))}
              >
                <img src={pagePicture(address)} alt={name} loading="lazy" />
              </button>
            )
          case 'audio':
            return (
              <figure key={id}>
                {/* biome-ignore lint/a11y/useMediaCaption: uploads have no captions */}
                <audio src={address} controls preload="metadata" />
                <figcaption>
                  <bdi>{name}</bdi>
                </figcaption>
              </figure>
            )
          case 'video':
            return (
              <figure key={id}>
                {/* biome-ignore lint/a11y/useMediaCaption: uploads have no captions */}
                <video src={address} controls preload="metadata" playsInline />
                <figcaption>
                  <bdi>{name}</bdi>
                </figcaption>
              </figure>
            )
          default:
            return (
              <a key={id} className="shared-file" href={address} target="_blank" rel="noopener noreferrer">
                <Icon icon="lucide:download" width={18} />
                <bdi>{name}</bdi>
                <small>{attachmentSize(size)}</small>
              </a>
            )
        }
      })}
      {viewer}
    </section>
  )
}
