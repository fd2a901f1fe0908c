// Checks who may import whom. One wrong import can pull a whole screen into the first load. Type imports and
// dynamic imports are free.
import { globSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

/** Each folder may import those above it. Folders on one line may not import each other. */
const client = [
  ['platform'],
  ['contracts'],
  ['texts'],
  ['ui'],
  ['transport'],
  ['stores'],
  ['ui/overlays'],
  ['people'],
  ['screens'],
  ['markdown'],
  ['attachments'],
  ['editor'],
  ['feed', 'resources', 'publishing', 'transfer', 'settings', 'feedback', 'apps'],
  ['session'],
  ['shell'],
  ['boot'],
].map((line) => line.map((folder) => `src/${folder}/`))

/** What folders outside the client may import. */
const others: Record<string, string[]> = {
  'service/': ['src/contracts/', 'edge/'],
  'edge/': [],
  'e2e/': ['service/', 'src/contracts/', 'tools/'],
  'tools/bench/': ['src/', 'service/', 'tools/'],
  'tools/': ['service/', 'src/contracts/', 'src/texts/'],
}

/** The longest name that fits: `src/ui/overlays/` is a layer of its own inside `src/ui/`. */
const folderOf = (file: string) =>
  [...client.flat(), ...Object.keys(others)]
    .filter((folder) => file.startsWith(folder))
    .sort((a, b) => b.length - a.length)[0]

function mayImport(file: string, target: string): boolean {
  const [from, to] = [folderOf(file), folderOf(target)]
  if (!from || from === to) return true
  const allowed = others[from]
  if (allowed) return allowed.some((folder) => target.startsWith(folder))
  const level = (folder: string | undefined) => client.findIndex((line) => line.includes(folder ?? ''))
  return level(to) >= 0 && level(to) < level(from)
}

const valueImports = /^(?:import|export)\s(?!type\b)(?:[^'"]*?\sfrom\s+)?['"](\.[^'"]+)['"]/gm

const problems = globSync('{src,service,edge,e2e,tools}/**/*.{ts,tsx}').flatMap((file) =>
  [...readFileSync(file, 'utf8').matchAll(valueImports)]
    .map(([, target = '']) => join(dirname(file), target))
    .filter((target) => !mayImport(file, target))
    .map((target) => `${file} may not import ${target}`),
)
for (const problem of problems) console.error(problem)
if (problems.length > 0) process.exitCode = 1
