export interface ColorOption {
  name: string
  value: string
  /** Whether a swatch needs a dark tick, and a border. */
  isBrightColor: boolean
}

/** Bright colours end with a star. */
const toOptions = (colors: string): ColorOption[] =>
  [...colors.matchAll(/(\w[\w ]*) (#\w{6})( \*)?/g)].map(([, name = '', value = '', star]) => ({
    name,
    value,
    isBrightColor: star !== undefined,
  }))

/** Eight rows of ten. */
export const defaultColors = toOptions(`
  black #000000, dark grey 4 #434343, dark grey 3 #666666, dark grey 2 #999999, dark grey 1 #B7B7B7,
  grey #CCCCCC, light grey 1 #D9D9D9, light grey 2 #EFEFEF *, light grey 3 #F3F3F3 *, white #FFFFFF *,
  red berry #980100, red #FE0000, orange #FE9900, yellow #FEFF00 *, green #00FF00,
  cyan #00FFFF, cornflower blue #4B85E8, blue #1300FF, purple #9900FF, magenta #FF00FF,
  light red berry 3 #E6B8AF, light red 3 #F4CCCC, light orange 3 #FCE4CD *, light yellow 3 #FFF2CC *,
  light green 3 #D9EAD3 *, light cyan 3 #D0DFE3, light cornflower blue 3 #C9DAF8, light blue 3 #CFE1F3 *,
  light purple 3 #D9D2E9 *, light magenta 3 #EAD1DB *,
  light red berry 2 #DC7E6B, light red 2 #EA9999, light orange 2 #F9CB9C, light yellow 2 #FFE598 *,
  light green 2 #B7D6A8, light cyan 2 #A1C4C9, light cornflower blue 2 #A4C2F4, light blue 2 #9FC5E8,
  light purple 2 #B5A7D5, light magenta 2 #D5A6BD,
  light red berry 1 #CC4125, light red 1 #E06666, light orange 1 #F6B26B, light yellow 1 #FFD966,
  light green 1 #93C47D, light cyan 1 #76A5AE, light cornflower blue 1 #6C9EEB, light blue 1 #6FA8DC,
  light purple 1 #8D7CC3, light magenta 1 #C27BA0,
  dark red berry 1 #A61B00, dark red 1 #CC0000, dark orange 1 #E59138, dark yellow 1 #F1C231,
  dark green 1 #6AA74F, dark cyan 1 #45818E, dark cornflower blue 1 #3B78D8, dark blue 1 #3E84C6,
  dark purple 1 #664EA6, dark magenta 1 #A64D78,
  dark red berry 2 #84200D, dark red 2 #990001, dark orange 2 #B45F05, dark yellow 2 #BF9002,
  dark green 2 #38761D, dark cyan 2 #124F5C, dark cornflower blue 2 #1155CB, dark blue 2 #0C5394,
  dark purple 2 #351C75, dark magenta 2 #741B47,
  dark red berry 3 #5B0F00, dark red 3 #660000, dark orange 3 #783F04, dark yellow 3 #7E6000,
  dark green 3 #274E12, dark cyan 3 #0D343D, dark cornflower blue 3 #1B4487, dark blue 3 #083763,
  dark purple 3 #1F124D, dark magenta 3 #4C1130
`)

export const customColors = toOptions(`
  dark orange 3 #783F04, dark grey 3 #666666, dark grey 2 #999999, light cornflower blue 1 #6C9EEB,
  dark magenta 3 #4C1130
`)

export const isSameColor = (one: string | undefined, other: string) =>
  one?.toLowerCase() === other.toLowerCase()

const maxRecent = 30
const isValid = (color: string) => /^#[\da-f]{6}$/.test(color)
const isIn = (options: readonly ColorOption[]) => (color: string) =>
  options.some(({ value }) => isSameColor(value, color))
const isDefault = isIn(defaultColors)

/** Adds a colour that was just used to the recent ones, which are in lower case, without those of the palette. */
export function recordColor(queue: readonly string[], color: string): string[] {
  const used = color.toLowerCase()
  const others = queue.filter((other) => other !== used)
  return (isValid(used) ? [used, ...others] : [...queue]).filter((one) => !isDefault(one)).slice(0, maxRecent)
}

/** Puts the colours of a note before the recent ones. */
export function mergeColors(queue: readonly string[], found: readonly string[]): string[] {
  const added = new Set(found.map((color) => color.toLowerCase()))
  const isNew = (color: string) => isValid(color) && !queue.includes(color) && !isDefault(color)
  return [...[...added].filter(isNew), ...queue].slice(0, maxRecent)
}

/** Two rows, with the button for other colours. */
const maxCustom = 19

/** The swatches above the palette: those given, the one that was just made, and the recent ones. */
export function customSwatches(queue: readonly string[], updated: string | undefined): ColorOption[] {
  const isPreset = isIn(customColors)
  const recent = queue
    .filter((color) => !isSameColor(updated, color) && !isDefault(color) && !isPreset(color))
    .slice(0, maxCustom - customColors.length - (updated ? 1 : 0))
  const isExtra = updated !== undefined && !isDefault(updated) && !isPreset(updated)
  return [...customColors, ...[...(isExtra ? [updated] : []), ...recent].map(toOption)]
}

const toOption = (value: string): ColorOption => ({ name: value, value, isBrightColor: isBright(value) })

function isBright(color: string): boolean {
  const [red = 0, green = 0, blue = 0] = (color.match(/[\da-f]{2}/gi) ?? []).map((pair) =>
    Number.parseInt(pair, 16),
  )
  return isValid(color.toLowerCase()) && (299 * red + 587 * green + 114 * blue) / 1000 > 130
}
