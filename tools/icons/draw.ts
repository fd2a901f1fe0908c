// Writes the icons' drawings into src/ui/icons/drawings: `npx node tools/icons/draw.ts`.
// The client ships one short path per icon. The drawings of the packages carry a licence, a class and a title, which would
// more than double their size.
import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { outline } from './outline.ts'
import { animatedSources, brandSources, editorSources, flatSources, marketplaceSources } from './sources.ts'

const drawings = join(import.meta.dirname, '../../src/ui/icons/drawings')
const packages = join(import.meta.dirname, '../../node_modules')

function outlineOf(source: string): string {
  if (source.startsWith('M')) return source
  return outline(readFileSync(join(packages, 'lucide-static/icons', `${source}.svg`), 'utf8'))
}

function writeOutlines(name: string, sources: Record<string, string>): void {
  const lines = Object.entries(sources).map(([icon, source]) => `  '${icon}': '${outlineOf(source)}',`)
  const head = '// Written by tools/icons/draw.ts; the licence stands beside this file.\n'
  writeFileSync(join(drawings, `${name}.ts`), `${head}export const ${name} = {\n${lines.join('\n')}\n}\n`)
}

/** `source` is a file of the package, or the shapes themselves if the package has none. */
function writeBrand(name: string, source: string): void {
  const shapes = source.startsWith('<')
    ? source
    : readFileSync(join(packages, 'simple-icons/icons', `${source}.svg`), 'utf8').match(/<path[^>]*>/)?.[0]
  if (!shapes) throw new Error(`No drawing for ${name}`)
  // Brand icons fill their whole square, unlike the outlines beside them.
  const fitted = `<g transform="translate(1.5 1.5) scale(.875)">${shapes}</g>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="currentColor">${fitted}</svg>\n`
  writeFileSync(join(drawings, `${name}.svg`), svg)
}

mkdirSync(drawings, { recursive: true })
copyFileSync(join(packages, 'lucide-static/LICENSE'), join(drawings, 'LICENSE'))
writeOutlines('flatDrawings', flatSources)
writeOutlines('editorDrawings', editorSources)
writeOutlines('marketplaceDrawings', marketplaceSources)
writeOutlines('animatedDrawings', animatedSources)
for (const [name, source] of Object.entries(brandSources)) writeBrand(name, source)
