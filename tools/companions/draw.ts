// Draws the companions into public/companions: `npx node tools/companions/draw.ts [world] [SPECIES ...]`.
// The results are committed, and what didn't change is drawn as the same file again.
import { join } from 'node:path'
import { drawClips } from './clips.ts'
import { drawFilms } from './films.ts'
import { species } from './species/all.ts'
import { drawStills } from './stills.ts'
import { paintHabitat, paintWorld } from './world.ts'

const root = join(import.meta.dirname, '../../public/companions')
const names = process.argv.slice(2)

for (const name of names.length ? names : ['world', ...Object.keys(species)]) {
  if (name === 'world') {
    await paintWorld(join(root, 'v1/world'))
    continue
  }
  const forms = species[name]
  if (!forms) throw new Error(`There is no species "${name}".`)
  await drawStills(join(root, 'v1', name), forms)
  await paintHabitat(join(root, 'v1', name), name)
  await drawFilms(join(root, 'v1', name), forms)
  await drawClips(join(root, 'v2', name), forms)
}
