import { mediaName } from '../../kinds/media/mediaName.ts'

const media = 'video, audio, img[src]:not([src^="data:"])'

/**
 * Replaces players by links to their files, for documents that can't play them, and also pictures that could not be put
 * into the document: it loads none, and would show an empty place.
 */
export function mediaAsLinks(page: ParentNode) {
  for (const element of page.querySelectorAll<HTMLMediaElement | HTMLImageElement>(media)) {
    const link = document.createElement('a')
    link.href = element.src
    link.textContent = element.matches('img') ? element.src : mediaName({ url: element.src })
    element.replaceWith(link)
  }
}
