// Draws the companions into public/companions: `npx node tools/companions/draw.ts [--stills] [SPECIES ...]`.
// The results are committed, and what didn't change is drawn as the same file again.
import { join } from 'node:path'
import { species } from './species/all.ts'
import { drawStills } from './stills.ts'

const root = join(import.meta.dirname, '../../public/companions')
const names = process.argv.slice(2)

for (const name of names.length ? names : Object.keys(species)) {
  const forms = species[name]
  if (!forms) throw new Error(`There is no species "${name}".`)
  await drawStills(join(root, 'v1', name), forms)
}
