// One colour of fur gives its light, its shade and its rim, so that all creatures stand under the same sky.

const channels = (colour: string) =>
  [1, 3, 5].map((start) => Number.parseInt(colour.slice(start, start + 2), 16))

export function mix(from: string, to: string, share: number): string {
  const target = channels(to)
  const mixed = channels(from).map((value, index) =>
    Math.round(value + ((target[index] ?? 0) - value) * share)
      .toString(16)
      .padStart(2, '0'),
  )
  return `#${mixed.join('')}`
}

export const lightOf = (colour: string) => mix(colour, '#fffef4', 0.5)
export const shadeOf = (colour: string) => mix(colour, '#96487c', 0.27)
/** Dark enough that pale fur doesn't vanish on a white page. */
export const rimOf = (colour: string) => mix(colour, '#3c2150', 0.56)

/** Fur in the light from the upper left: a gradient that carries its colour in its name. */
export const lit = (colour: string) => `url(#lit-${colour.slice(1)})`
/** One colour above, another below. */
export const fade = (above: string, below: string) => `url(#fade-${above.slice(1)}-${below.slice(1)})`

/** The definitions of all gradients that a drawing names. */
export function gradientsIn(drawing: string): string {
  const names = new Set(drawing.match(/(?<=url\(#)(lit|fade)-[0-9a-f-]+/g))
  return [...names].map(gradient).join('')
}

function gradient(name: string): string {
  const [kind, first = '', second = ''] = name.split('-')
  if (kind === 'fade')
    return `<linearGradient id="${name}" x1=".35" x2=".65" y2="1"><stop offset=".08" stop-color="#${first}"/><stop offset=".92" stop-color="#${second}"/></linearGradient>`
  const colour = `#${first}`
  return `<radialGradient id="${name}" cx=".36" cy=".26" r=".86"><stop offset="0" stop-color="${lightOf(colour)}"/><stop offset=".5" stop-color="${colour}"/><stop offset="1" stop-color="${shadeOf(colour)}"/></radialGradient>`
}
