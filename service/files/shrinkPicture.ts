import { rename, rm } from 'node:fs/promises'

/** Pixels. Covers the largest tile of the feed on high-density displays. */
const longestSide = 800

/** Excludes SVG, which is small, and GIF, which would lose its animation. */
export const canShrink = (mime: string) => /^image\/(jpeg|png|webp|avif|tiff)$/.test(mime)

/** Writes a thumbnail of a file or its content. Returns false if the file can't be decoded or sharp isn't available. */
export async function shrinkPicture(from: string | Uint8Array, to: string): Promise<boolean> {
  const unfinished = `${to}.part`
  try {
    const { default: sharp } = await import('sharp')
    // An SVG that was uploaded as a photo would show other people's files from the same folder.
    sharp.block({ operation: ['VipsForeignLoadSvgFile'] })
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
