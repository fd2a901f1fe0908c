import { clamp } from '../../platform/clamp.ts'

const colours = { color1: '--gradient-violet', color2: '--gradient-coral', color3: '--gradient-night' }

/** The lowest and highest value of each. */
const limits: Record<string, [number, number]> = {
  speed: [0.1, 10],
  brightness: [0.5, 1.5],
  distance: [0.5, 2],
  turn: [-360, 360],
  grain: [0, 1],
}

/** Reads the look of the background from the query of an address. */
export function gradientLook(address: string) {
  const query = URL.canParse(address) ? new URL(address).searchParams : new URLSearchParams()
  const chosenColours = Object.entries(colours).flatMap(([name, property]) => {
    const colour = query.get(name) ?? ''
    return CSS.supports('color', colour) ? [[property, colour]] : []
  })
  const chosenNumbers = Object.entries(limits).flatMap(([name, [lowest, highest]]) => {
    const number = Number.parseFloat(query.get(name) ?? '')
    return Number.isNaN(number) ? [] : [[`--gradient-${name}`, String(clamp(number, lowest, highest))]]
  })
  return {
    style: Object.fromEntries([...chosenColours, ...chosenNumbers]),
    isStill: query.get('animate') === 'off',
  }
}
