import { useMemo, useState } from 'react'
import { attachmentFileUrl } from '../../attachments/fileUrls.ts'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/resource.ts'

/**
 * The pictures among the files, for the photo viewer. It keeps the file that is being viewed, not its position, which
 * changes when the list loads again behind it.
 */
export function useLightbox(items: readonly Attachment[]) {
  const images = useMemo(
    () =>
      items
        .filter((item) => attachmentKind(item) === 'image')
        .map(({ id, name, path }) => ({ key: id, src: attachmentFileUrl(path), alt: name })),
    [items],
  )
  const [viewed, setViewed] = useState<{ key: string; index: number }>()
  const index = viewed ? images.findIndex(({ key }) => key === viewed.key) : -1

  const view = (next: number) => {
    const image = images[next]
    if (image) setViewed({ key: image.key, index: next })
  }
  return {
    openImage: ({ id }: Pick<Attachment, 'id'>) => view(images.findIndex(({ key }) => key === id)),
    sliderProps: {
      images,
      // The next picture takes the place of one that was deleted elsewhere.
      index: index >= 0 ? index : Math.min(viewed?.index ?? 0, images.length - 1),
      visible: viewed !== undefined && images.length > 0,
      onClose: () => setViewed(undefined),
      onIndexChange: view,
    },
  }
}
