import { useEffect, useMemo, useRef, useState } from 'react'
import { attachmentFileUrl, withQuery } from '../../attachments/fileUrls.ts'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import type { Attachment } from '../../contracts/files/resource.ts'

/**
 * The pictures among the files, for the photo viewer. It keeps the file that is being viewed, not its position, which
 * changes when the list loads again behind it. Near its end, `loadMore` brings the next files.
 */
export function useLightbox(items: readonly Attachment[], loadMore?: () => void) {
  const [viewed, setViewed] = useState<{ id: string; index: number }>()
  const isOpen = viewed !== undefined
  // Only while open: computing thousands of URLs would slow down every change of the list.
  const images = useMemo(
    () =>
      isOpen
        ? items.filter(isImage).map(({ id, name, path }) => {
            const src = attachmentFileUrl(path)
            return { key: id, src, alt: name, downloadUrl: withQuery(src, 'download=true') }
          })
        : [],
    [items, isOpen],
  )
  const index = images.findIndex(({ key }) => key === viewed?.id)
  const isNearEnd = isOpen && index >= images.length - 5
  // Once for each: the next picture may lie behind thousands of documents.
  const place = `${viewed?.id} ${images.length}`
  const lastPlace = useRef('')
  useEffect(() => {
    if (!isNearEnd || !loadMore || lastPlace.current === place) return
    lastPlace.current = place
    loadMore()
  }, [isNearEnd, loadMore, place])

  return {
    openImage(item: Attachment) {
      if (isImage(item) && items.some(({ id }) => id === item.id)) setViewed({ id: item.id, index: 0 })
    },
    sliderProps: {
      images,
      // The next picture takes the place of one that was deleted elsewhere.
      index: index >= 0 ? index : Math.min(viewed?.index ?? 0, images.length - 1),
      visible: isOpen && images.length > 0,
      onClose: () => setViewed(undefined),
      onIndexChange(next: number) {
        const image = images[next]
        if (image) setViewed({ id: image.key, index: next })
      },
    },
  }
}

const isImage = (item: Attachment) => attachmentKind(item) === 'image'
