// Writes the pictures of those who have none of their own: `npx node tools/avatars/draw.ts`. Their results are
// committed: a picture that changes is another one to the people who have it.
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { animals } from './animals/all.ts'

const folder = join(import.meta.dirname, '../../public/default-avatars')
mkdirSync(folder, { recursive: true })

for (const [name, drawing] of Object.entries(animals)) {
  await sharp(Buffer.from(drawing), { density: 92 })
    .resize(256, 256)
    .webp({ quality: 82, smartSubsample: true, effort: 6 })
    .toFile(join(folder, `${name}.webp`))
}
