import { flatDrawings } from './drawings/flatDrawings.ts'

/** Makes an SVG fill the element around it. */
export function normalizeIconSvg(svg: string): string {
  return svg.replace(/<svg\b[^>]*>/, (tag) =>
    tag
      .replace(/\s(?:width|height)=("|').*?\1/g, '')
      .replace('<svg', '<svg width="100%" height="100%" focusable="false"'),
  )
}

const outlined = (path: string) =>
  `<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"><path d="${path}"/></svg>`

/** The markup of each flat icon. Those of brands and of the editor's tools are added when they load. */
export const flatIconCache = new Map<string, string>()

export function addFlatIcons(drawings: Record<string, string>) {
  for (const [name, path] of Object.entries(drawings)) {
    flatIconCache.set(name, normalizeIconSvg(outlined(path)))
  }
}
addFlatIcons(flatDrawings)

const brandFolder = './drawings/'

export const brandIconLoaders = new Map(
  Object.entries(
    import.meta.glob<string>('./drawings/brand-*.svg', { query: '?raw', import: 'default' }),
  ).map(([file, load]) => [file.slice(brandFolder.length, -'.svg'.length), load]),
)
