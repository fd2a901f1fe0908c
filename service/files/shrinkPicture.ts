import { rename, rm } from 'node:fs/promises'

/** Wide enough for the largest tile of the feed on a display with two pixels to the point. */
const longestSide = 800

/** Drawings are small as they are, and moving pictures would stand still. */
export const canShrink = (mime: string) => /^image\/(jpeg|png|webp|avif|tiff)$/.test(mime)

/** Writes a small copy of a picture. False when the file is no picture that can be read, or this machine cannot. */
export async function shrinkPicture(from: string, to: string): Promise<boolean> {
  const unfinished = `${to}.part`
  try {
    const { default: sharp } = await import('sharp')
    await sharp(from)
      .autoOrient()
      .resize({ width: longestSide, height: longestSide, fit: 'inside', withoutEnlargement: true })
      .webp({ quality: 80 })
      .toFile(unfinished)
    await rename(unfinished, to)
    return true
  } catch {
    await rm(unfinished, { force: true })
    return false
  }
}
