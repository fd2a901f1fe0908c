import { falsifiesDrawings } from '../platform/falsifiesDrawings.ts'

/** The address that a copied picture has in its note. */
export const originalAddress = 'data-original'

/** In pixels, as wide as mails are. */
const widest = 1200
/** Milliseconds. The page waits until everything is on the clipboard. */
const longest = 300

/**
 * Puts pictures into copied HTML that nobody else can open by their address. Only those that the page shows: the clipboard is
 * filled before anything could load.
 */
export function embedShownPictures(copied: HTMLElement) {
  const end = performance.now() + longest
  const own = [...copied.querySelectorAll('img')].filter(({ src }) => isOwn(src))
  if (own.length === 0 || falsifiesDrawings()) return
  const shown = new Map(
    [...document.querySelectorAll<HTMLImageElement>('img[data-src]:not([data-failed])')]
      .filter(({ complete, naturalWidth, currentSrc }) => complete && naturalWidth > 0 && isOwn(currentSrc))
      .map((image) => [addressOf(image), image]),
  )
  for (const picture of own) {
    const source = shown.get(picture.src)
    if (!source || performance.now() > end) continue
    // That of a shared page is only for its visitors, and ends with the share.
    if (!new URL(picture.src).searchParams.has('share')) picture.setAttribute(originalAddress, picture.src)
    try {
      picture.src = draw(source)
    } catch (error) {
      console.warn('A picture is copied by its address:', error)
    }
  }
}

const isOwn = (address: string) => address.startsWith(`${window.location.origin}/`)

/** The whole address of a picture in a note. Without a connection, it shows a placeholder. */
export const addressOf = (image: HTMLImageElement): string =>
  new URL(image.dataset.src ?? image.src, window.location.href).href

function draw(image: HTMLImageElement): string {
  const canvas = document.createElement('canvas')
  const scale = Math.min(1, widest / image.naturalWidth)
  canvas.width = Math.round(image.naturalWidth * scale)
  canvas.height = Math.round(image.naturalHeight * scale)
  const context = canvas.getContext('2d', { alpha: false })
  if (!context) return image.src
  // Otherwise a drawing without a background would be black on black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/jpeg', 0.85)
}
