import { sleep } from '../../../platform/sleep.ts'
import { cutToFit } from './cutToFit.ts'
import { loadedFontFaces } from './loadedFontFaces.ts'

/** Pixels of the picture for each of the card. */
const scale = 2

/** Milliseconds to wait for pictures and diagrams. */
const patience = 15_000

/** Draws the card as a PNG picture. */
export async function drawCard(card: HTMLElement): Promise<Blob> {
  const [{ domToBlob }] = await Promise.all([
    import('modern-screenshot'),
    Promise.race([whenComplete(card, Date.now() + patience), sleep(patience)]),
  ])
  const cssText = await loadedFontFaces(card)
  const restore = cutToFit(card, scale)
  try {
    return await domToBlob(card, {
      scale,
      width: card.offsetWidth,
      height: card.offsetHeight,
      // Small screens show the card smaller than it is.
      style: { zoom: '1' },
      filter: (node) => !(node instanceof Element && node.hasAttribute('data-cut')),
      // Without a text, the library would fetch every font file of the page.
      font: cssText ? { cssText } : false,
      fetch: { requestInit: { mode: 'cors', cache: 'force-cache' } },
    })
  } finally {
    restore()
  }
}

/** Resolves when all pictures, diagrams and typefaces of the card are there. */
async function whenComplete(card: HTMLElement, deadline: number) {
  // A diagram whose code did not load keeps its placeholder, also after the card is gone.
  while (card.querySelector('.source-placeholder') && Date.now() < deadline) await sleep(100)
  const pictures = [...card.querySelectorAll('img')].map((picture) => {
    // Those out of sight have not been loaded.
    picture.loading = 'eager'
    return picture.decode().catch(() => {})
  })
  await Promise.all([...pictures, document.fonts.ready])
}
