import { encode } from '../encode.ts'

export interface WordPicture {
  /** Of its file in the document. */
  name: string
  content: Uint8Array
  /** In pixels. */
  width: number
  height: number
  /** The width that the note gives it. */
  shown?: string
}

const known: Record<string, string> = { 'image/png': 'png', 'image/jpeg': 'jpeg', 'image/gif': 'gif' }

/** The pictures of a page in the formats that Word reads. The others are drawn anew. */
export async function wordPictures(page: ParentNode): Promise<Map<HTMLImageElement, WordPicture>> {
  const pictures = new Map<HTMLImageElement, WordPicture>()
  for (const image of page.querySelectorAll('img')) {
    try {
      pictures.set(image, await toWordPicture(image, pictures.size + 1))
    } catch (error) {
      console.warn('A picture is missing in the Word document:', error)
    }
  }
  return pictures
}

async function toWordPicture(image: HTMLImageElement, number: number): Promise<WordPicture> {
  const drawn = new Image()
  // Those of other hosts can only be drawn with their consent.
  drawn.crossOrigin = 'anonymous'
  drawn.src = image.src
  await drawn.decode()
  const { naturalWidth: width, naturalHeight: height } = drawn
  const file = await (await fetch(image.src)).blob()
  const isKnown = file.type in known
  const content = isKnown ? file : await asPng(drawn, file.type.startsWith('image/svg'))
  return {
    name: `picture${number}.${known[content.type] ?? 'png'}`,
    content: new Uint8Array(await content.arrayBuffer()),
    width,
    height,
    shown: image.closest('figure')?.style.width,
  }
}

async function asPng(picture: HTMLImageElement, isDrawing: boolean): Promise<Blob> {
  // More pixels than a photo has make a large file of it, or more than browsers draw.
  const sharpness = isDrawing ? 2 : 1
  const canvas = document.createElement('canvas')
  canvas.width = picture.naturalWidth * sharpness
  canvas.height = picture.naturalHeight * sharpness
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return encode(canvas, 'image/png')
}
