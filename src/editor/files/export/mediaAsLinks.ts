import { mediaName } from '../../kinds/media/mediaName.ts'

/** Replaces players by links to their files, for documents that can't play them. */
export function mediaAsLinks(page: ParentNode) {
  for (const player of page.querySelectorAll<HTMLMediaElement>('video, audio')) {
    const link = document.createElement('a')
    link.href = player.src
    link.textContent = mediaName({ url: player.src })
    player.replaceWith(link)
  }
}
