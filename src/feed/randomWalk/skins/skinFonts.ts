import type { WalkSkin } from './walkSkins.ts'

const serif = () => import('@fontsource-variable/noto-serif-sc/index.css')

/** The `@font-face` rules of each skin. The browser then fetches the files that its texts need. */
const sheets: Record<WalkSkin['id'], (() => Promise<unknown>)[]> = {
  memory: [serif, () => import('@fontsource-variable/newsreader/wght.css')],
  island: [
    serif,
    () => import('@fontsource-variable/caveat/index.css'),
    () => import('@fontsource-variable/newsreader/wght.css'),
    () => import('@fontsource/zcool-xiaowei/index.css'),
  ],
  cosmos: [
    serif,
    () => import('@fontsource-variable/newsreader/wght.css'),
    () => import('@fontsource-variable/cormorant-garamond/index.css'),
  ],
  ink: [
    serif,
    () => import('@fontsource-variable/newsreader/wght.css'),
    () => import('@fontsource-variable/cormorant-garamond/index.css'),
    () => import('@fontsource/ma-shan-zheng/index.css'),
  ],
  pixel: [() => import('@fontsource/dotgothic16/latin.css'), () => import('./bitmapFont.css')],
  garden: [
    serif,
    () => import('@fontsource-variable/cormorant-garamond/index.css'),
    () => import('@fontsource-variable/newsreader/wght.css'),
    () => import('@fontsource/zcool-xiaowei/index.css'),
  ],
  crt: [
    () => import('@fontsource/vt323/index.css'),
    () => import('@fontsource/ibm-plex-mono/400.css'),
    () => import('./bitmapFont.css'),
  ],
}

/** A skin whose typefaces can't be loaded keeps those of the system. */
export async function loadSkinFonts({ id }: WalkSkin) {
  const results = await Promise.allSettled(sheets[id].map((load) => load()))
  for (const result of results) {
    if (result.status === 'rejected')
      console.warn(`A typeface of the skin "${id}" did not load:`, result.reason)
  }
}
