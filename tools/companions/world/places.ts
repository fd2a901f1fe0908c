import { companionSpecies } from '../../../src/companion/catalogue/companionSpecies.ts'

/** Where the client puts each species' marker on the map, in percent of its width and height. */
export const places: Record<string, [x: number, y: number]> = Object.fromEntries(
  companionSpecies.map(({ id, map }) => [id, [map.x, map.y]]),
)
