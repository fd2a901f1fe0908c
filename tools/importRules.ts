// Checks who may import whom: one wrong import pulls a whole screen into the first load, or ties a knot
// that nobody can pull apart later. Types are free, and so is loading on demand where the table says so.
import { globSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

interface Layer {
  /** The layer's files, by the start of their path. The first layer that matches a file holds. */
  folder: string
  /** What its files may import besides their own folder. */
  imports: string[]
  /** What they may load on demand besides that. */
  loads?: string[]
}

const lowest = ['src/platform/', 'src/shell/icons/', 'src/shell/controls/', 'src/shell/overlays/back/']

const layers: Layer[] = [
  { folder: 'src/platform/', imports: [] },
  { folder: 'src/startup/contracts/', imports: [] },
  {
    folder: 'src/shell/overlays/back/',
    imports: ['src/platform/'],
  },
  {
    folder: 'src/shell/icons/',
    imports: ['src/platform/'],
  },
  {
    folder: 'src/shell/controls/',
    imports: [
      ...lowest,
      'src/startup/boot/translations.ts',
      'src/startup/boot/useTranslation.ts',
      'src/startup/boot/language.ts',
      'src/shell/styles.css',
    ],
  },
  { folder: 'src/startup/', imports: [...lowest, 'src/shell/styles.css'], loads: ['src/'] },
  // The page scrolls in the same area as the lists on it, and Apps have entries among the frame's own.
  {
    folder: 'src/shell/',
    imports: [...lowest, 'src/startup/', 'src/feed/ScrollArea.tsx', 'src/apps/contributions/'],
    loads: ['src/'],
  },
  { folder: 'src/', imports: ['src/'] },
  { folder: 'service/', imports: ['src/startup/contracts/'] },
  { folder: 'e2e/', imports: ['service/', 'src/startup/contracts/', 'tools/'] },
  { folder: 'tools/bench/', imports: ['src/', 'service/', 'tools/'] },
  { folder: 'tools/', imports: ['service/', 'src/startup/contracts/', 'src/startup/boot/language.ts'] },
]

const statics = /^(?:import|export)\s(?!type\b)(?:[^'"]*?\sfrom\s+)?['"](\.[^'"]+)['"]/gm
const dynamics = /\bimport\(\s*['"](\.[^'"]+)['"]\s*\)/g

function broken(file: string): string[] {
  const layer = layers.find(({ folder }) => file.startsWith(folder))
  if (!layer) return []
  const text = readFileSync(file, 'utf8')
  const check = (pattern: RegExp, allowed: string[]) =>
    [...text.matchAll(pattern)]
      .map(([, target = '']) => join(dirname(file), target))
      .filter((target) => ![layer.folder, ...allowed].some((folder) => target.startsWith(folder)))
      .map((target) => `${file} may not import ${target}`)
  return [...check(statics, layer.imports), ...check(dynamics, [...layer.imports, ...(layer.loads ?? [])])]
}

const problems = globSync('{src,service,e2e,tools}/**/*.{ts,tsx}').flatMap(broken)
for (const problem of problems) console.error(problem)
if (problems.length > 0) process.exitCode = 1
