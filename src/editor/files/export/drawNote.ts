import { falsifiesDrawings } from '../../../platform/falsifiesDrawings.ts'
import type { EditorDocument } from '../../document/document.ts'
import { exportedContent } from './exportedPage.ts'
import { mediaAsLinks } from './mediaAsLinks.ts'
import { NoteTooLong } from './NoteTooLong.ts'
import { pageStyles } from './pageStyles.ts'
import { escapeXml, withoutInvalidXml } from './xmlText.ts'

/** Browsers draw nothing on a canvas with longer sides or more pixels. */
const longestSide = 65_535
const mostPixels = 2 ** 26

const sharpness = 2

/** Letters are drawn with half of their pixels at least. */
const leastSharpness = 0.5

/** In pixels, as in page.css. */
const pageWidth = 780
const margin = 40

export interface DrawnNote {
  canvas: HTMLCanvasElement
  /** In pixels of the page, of which the canvas may have more or fewer. */
  width: number
  height: number
}

/** Draws a whole note in light colours, as wide as its widest table. */
export async function drawNote(note: EditorDocument): Promise<DrawnNote> {
  if (falsifiesDrawings()) throw new Error('The browser returns other pixels than were drawn')
  const content = await exportedContent(note)
  content.dataset.picture = ''
  mediaAsLinks(content)
  const styles = await pageStyles(content)
  const { width, height } = await measure(content, styles)
  const scale = Math.min(
    sharpness,
    longestSide / Math.max(width, height),
    Math.sqrt(mostPixels / width / height),
  )
  if (scale < leastSharpness) throw new NoteTooLong()
  const picture = await loadPicture(asSvg(content, styles, { width, height }))
  const canvas = document.createElement('canvas')
  canvas.width = Math.floor(width * scale)
  canvas.height = Math.floor(height * scale)
  const context = canvas.getContext('2d', { alpha: false })
  if (!context) throw new Error('The note is too large for a picture')
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return { canvas, width, height }
}

interface Size {
  width: number
  height: number
}

/** Lays the content out in a frame, away from the styles of the application. */
async function measure(content: HTMLElement, styles: string): Promise<Size> {
  const frame = document.createElement('iframe')
  frame.style.cssText = `position: fixed; inset: 0 auto auto 0; width: ${pageWidth}px; height: 1px; visibility: hidden`
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }))
  frame.srcdoc = `<!DOCTYPE html><style>${styles}</style><body style="margin: 0">${content.outerHTML}`
  document.body.append(frame)
  try {
    await loaded
    await frame.contentDocument?.fonts.ready
    const page = frame.contentDocument?.documentElement
    if (!page) throw new Error('The page did not load')
    const isWider = page.scrollWidth > pageWidth
    return { width: page.scrollWidth + (isWider ? margin : 0), height: page.scrollHeight }
  } finally {
    frame.remove()
  }
}

/** Only an SVG can show a page in a picture. It loads nothing from elsewhere, and runs no scripts. */
function asSvg(content: HTMLElement, styles: string, { width, height }: Size): string {
  const page = withoutInvalidXml(new XMLSerializer().serializeToString(content))
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><style>${escapeXml(styles)}</style><foreignObject width="100%" height="100%">${page}</foreignObject></svg>`
}

function loadPicture(svg: string): Promise<HTMLImageElement> {
  const picture = new Image()
  return new Promise((resolve, reject) => {
    picture.onload = () => resolve(picture)
    picture.onerror = () => reject(new Error('The note could not be drawn'))
    picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`
  })
}
