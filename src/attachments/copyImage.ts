import { copyText } from '../platform/copyText.ts'
import { apiUrl } from '../transport/apiOrigin.ts'

async function decodeImage(content: Blob): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = URL.createObjectURL(content)
  try {
    await image.decode()
    return image
  } catch {
    throw new Error('Failed to load image')
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

/** The one kind of picture that every clipboard takes. */
async function fetchAsPng(url: string): Promise<Blob> {
  const response = await fetch(url, { credentials: 'include' })
  if (!response.ok) throw new Error(`Failed to load image (${response.status})`)
  const image = await decodeImage(await response.blob())
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!png) throw new Error('Failed to convert image to blob')
  return png
}

/** Puts a picture on the clipboard, or its address where no pictures are taken. Answers whether one of them is there. */
export async function copyImage(source: string): Promise<boolean> {
  const url = apiUrl(source)
  const png = fetchAsPng(url)
  try {
    // Some browsers take a picture only while the press lasts, so it is promised before it is there.
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': png })])
    return true
  } catch (refusal) {
    try {
      await png
    } catch (error) {
      console.error('Failed to copy image to clipboard:', error)
      return false
    }
    console.warn('Clipboard write failed, trying fallback:', refusal)
    if (copyText(url)) return true
    console.error('Text fallback also failed:', 'the browser refused to copy')
    return false
  }
}
