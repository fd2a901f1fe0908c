import { rename, rm } from 'node:fs/promises'
import type { Metadata } from 'sharp'

/** Pixels. */
export const thumbnailSize = { width: 800, height: 800 }

/** Excludes SVG, which is small, and GIF, which would lose its animation. */
export const canShrink = (mime: string) => /^image\/(jpeg|png|webp|avif|tiff)$/.test(mime)

/** Bytes. A file of 2 KB can hold a picture that takes gigabytes. */
const mostMemory = 600_000_000

/** Bytes for pictures that are decoded as a whole. Other ones, as phones take them, need next to nothing. */
function memoryFor({ format, isProgressive, width, height }: Metadata): number {
  if (format === 'heif') return width * height * 20
  // Only lossless ones, but nothing tells them from the others.
  if (format === 'webp') return width * height * 4
  return isProgressive || format === 'tiff' ? width * height * 6 : 0
}

let last: Promise<unknown> = Promise.resolve()

/** Together, such pictures would fill the memory. */
function oneAtATime(shrink: () => Promise<unknown>): Promise<unknown> {
  const running = last.then(shrink)
  last = running.catch(() => undefined)
  return running
}

/** Scans and photos can have several pages too, of which the first one is shown. */
export async function isAnimated(path: string): Promise<boolean> {
  const { default: sharp } = await import('sharp')
  const { format, pages = 1 } = await sharp(path).metadata()
  return format === 'webp' && pages > 1
}

/**
 * Writes a smaller copy of a file or its content, as JPEG if it is named so, or else as WebP. Returns false if the file can't be decoded or is too large, or sharp
 * isn't available.
 */
export async function shrinkPicture(
  from: string | Uint8Array,
  to: string,
  size: Partial<typeof thumbnailSize> = thumbnailSize,
): Promise<boolean> {
  const unfinished = `${to}.part`
  try {
    const { default: sharp } = await import('sharp')
    // An SVG that was uploaded as a photo would show other people's files from the same folder.
    sharp.block({ operation: ['VipsForeignLoadSvgFile'] })
    // It would keep the last pictures in memory, some of them at full size.
    sharp.cache(false)
    const memory = memoryFor(await sharp(from).metadata())
    if (memory > mostMemory) return false
    const shrink = () => {
      const small = sharp(from)
        .autoOrient()
        .resize({ ...size, fit: 'inside', withoutEnlargement: true })
      const isJpeg = to.endsWith('.jpg')
      // Without a background, transparent parts become black.
      const copy = isJpeg ? small.flatten({ background: 'white' }).jpeg() : small.webp({ quality: 80 })
      return copy.toFile(unfinished)
    }
    await (memory > 0 ? oneAtATime(shrink) : shrink())
    await rename(unfinished, to)
    return true
  } catch {
    await rm(unfinished, { force: true })
    return false
  }
}
