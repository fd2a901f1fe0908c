const colours = { color1: '--gradient-violet', color2: '--gradient-coral', color3: '--gradient-night' }

/** Reads the colours of the background, and whether they move, from the query of an address. */
export function gradientLook(address: string) {
  const query = URL.canParse(address) ? new URL(address).searchParams : new URLSearchParams()
  const style = Object.entries(colours).flatMap(([name, property]) => {
    const colour = query.get(name) ?? ''
    return CSS.supports('color', colour) ? [[property, colour]] : []
  })
  return { style: Object.fromEntries(style), isStill: query.get('animate') === 'off' }
}
