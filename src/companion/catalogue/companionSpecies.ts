import { companionForms, type SpeciesId } from '../../contracts/companion/companion.ts'
import type { ElementId } from './elementStyles.ts'

export const attributes = ['wisdom', 'perseverance', 'creativity', 'agility', 'teamwork'] as const

/** Each from 0 to 100. */
export type CompanionStats = Record<(typeof attributes)[number], number>

export interface CatalogueEntry {
  id: SpeciesId
  /** Its number in the catalogue. */
  index: string
  element: ElementId
  formCount: number
  stats: CompanionStats
  /** The position of its home, in percent of the map's width and height. */
  map: { x: number; y: number }
}

type Row = [index: string, element: ElementId, stats: readonly number[], x: number, y: number]

/** In the order of `companionForms`. */
const rows: Record<SpeciesId, Row> = {
  lucai: ['001', 'illusion', [60, 65, 90, 70, 50], 18, 60],
  mianhuatang: ['003', 'cute', [75, 55, 90, 65, 80], 42, 45],
  fenglingmao: ['005', 'cute', [80, 60, 90, 75, 70], 55, 55],
  leitiaotutu: ['006', 'electric', [55, 70, 60, 95, 80], 38, 15],
  jinbeibei: ['009', 'cute', [65, 70, 60, 75, 95], 48, 60],
  haqiu: ['011', 'normal', [60, 55, 65, 50, 85], 46, 52],
  fuxiaozhua: ['012', 'flying', [55, 85, 60, 90, 70], 58, 15],
  baobao: ['013', 'poison', [45, 70, 60, 50, 55], 30, 75],
  huahuagai: ['015', 'illusion', [70, 55, 95, 60, 65], 22, 70],
  nianying: ['018', 'dark', [80, 65, 75, 85, 45], 68, 40],
  rongtuan: ['021', 'normal', [65, 60, 70, 55, 80], 50, 48],
  mitong: ['030', 'psychic', [95, 70, 85, 75, 45], 38, 32],
  puchi: ['039', 'flying', [45, 95, 60, 55, 85], 60, 10],
  yanzai: ['049', 'fire', [55, 80, 60, 90, 65], 12, 25],
  yingni: ['102', 'ghost', [75, 60, 85, 90, 45], 72, 30],
}

export const companionSpecies: readonly CatalogueEntry[] = (Object.keys(rows) as SpeciesId[]).map((id) => {
  const [index, element, [wisdom = 0, perseverance = 0, creativity = 0, agility = 0, teamwork = 0], x, y] =
    rows[id]
  return {
    id,
    index,
    element,
    formCount: companionForms[id],
    stats: { wisdom, perseverance, creativity, agility, teamwork },
    map: { x, y },
  }
})

interface SpeciesTexts {
  name: string
  lore: string
  /** Name and description of each form. */
  forms: readonly (readonly [name: string, description: string])[]
}

export type CatalogueTexts = Record<SpeciesId, SpeciesTexts>
