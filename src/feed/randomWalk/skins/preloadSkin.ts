import { loadSkinFonts } from './skinFonts.ts'
import type { WalkSkin } from './walkSkins.ts'

/**
 * Fetches what the walk needs in a new skin before it is applied: otherwise its text would jump when the typefaces
 * arrive. `swatch` is dressed in the new skin already.
 */
export async function preloadSkin(skin: WalkSkin, swatch: Element) {
  // The style sheet has the same address.
  if (skin.id === 'garden') new Image().src = '/random-walk/garden.jpg'
  await loadSkinFonts(skin)
  const style = getComputedStyle(swatch)
  const text = swatch.closest('.walk')?.textContent ?? ''
  const chinese = text.replace(/[\0-\u2fff]/g, '')
  const files = ['--walk-heading-font', '--walk-text-font'].flatMap((name) => {
    const [first, ...others] = style.getPropertyValue(name).split(',')
    return [
      document.fonts.load(`1em ${first}`, text),
      ...others.map((family) => document.fonts.load(`1em ${family}`, chinese)),
    ]
  })
  await Promise.allSettled(files)
}
