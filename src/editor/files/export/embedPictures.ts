import { dataUrl } from '../../../platform/dataUrl.ts'
import { getApiOrigin } from '../../../transport/apiOrigin.ts'

/** Puts the pictures of a page into the page: their addresses open for nobody but the author. */
export async function embedPictures(page: ParentNode) {
  await drawDiagrams(page)
  await Promise.all([...page.querySelectorAll<HTMLImageElement>('img[src]')].map(embedPicture))
}

/** One that can't be loaded keeps its address, which may open for others. */
async function embedPicture(picture: HTMLImageElement) {
  if (picture.src.startsWith('data:')) return
  const isOwn = picture.src.startsWith(getApiOrigin())
  try {
    const response = await fetch(picture.src, { credentials: isOwn ? 'include' : 'omit' })
    const file = await response.blob()
    if (response.ok && file.type.startsWith('image/')) picture.src = await dataUrl(file)
  } catch (error) {
    console.warn('A picture stays outside of the exported page:', error)
  }
}

/** Draws the diagrams in light colours. One with a mistake is shown as its source. */
async function drawDiagrams(page: ParentNode) {
  const diagrams = page.querySelectorAll<HTMLImageElement>('img[data-diagram]')
  if (diagrams.length === 0) return
  const { drawDiagram } = await import('../../../markdown/diagrams/drawDiagram.ts')
  const place = document.createElement('div')
  place.className = 'light'
  document.body.append(place)
  for (const diagram of diagrams) {
    try {
      const drawn = await drawDiagram(diagram.alt, { theme: 'light', palette: 'export', place })
      Object.assign(diagram, drawn)
    } catch {
      const source = document.createElement('pre')
      source.textContent = diagram.alt
      diagram.replaceWith(source)
    }
  }
  place.remove()
}
