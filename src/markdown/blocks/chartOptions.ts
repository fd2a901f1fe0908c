/**
 * Tooltips are drawn as text. As HTML, which is the library's way, they could hold a script. Of a list the library
 * takes any object for the tooltip, another list too.
 */
const asText = (tooltip: unknown): unknown => {
  if (Array.isArray(tooltip)) return tooltip.filter(isRecord).map(asText)
  return isRecord(tooltip) ? { ...tooltip, renderMode: 'richText' } : tooltip
}

/** The options whose `target` is no window. */
const haveOwnTarget = new Set(['links', 'edges', 'visualMap'])

/**
 * An option without what would run or open something, by its name and that of the option which holds it. Options
 * inherit from each other, so a rule holds everywhere but where its name is known to mean something else.
 */
function harmless(name: string, value: unknown, owner: string): unknown {
  // A column of the chart's data.
  if (owner === 'source') return value
  switch (name) {
    case 'tooltip':
      // Or the columns that it shows.
      return owner === 'encode' ? value : asText(value)
    // The table of the data is made of HTML too.
    case 'dataView':
      return undefined
    case 'link':
    case 'sublink':
      return owner === 'axisPointer' || /^https?:\/\//i.test(String(value)) ? value : undefined
    // Without one, a link opens in a tab of its own that cannot reach ours.
    case 'target':
    case 'subtarget':
      return haveOwnTarget.has(owner) ? value : undefined
    // A pattern of ten signs can search for years.
    case 'reg':
      throw new Error('A chart that is filtered by a pattern cannot be drawn')
    default:
      return value
  }
}

function readOptions(options: Record<string, unknown>, owner = ''): Record<string, unknown> {
  const read: Record<string, unknown> = {}
  for (const [name, written] of Object.entries(options)) {
    if (name === '__proto__') continue
    const value = heldOption(name, harmless(name, readValue(written, name), owner))
    if (value !== undefined) read[name] = value
  }
  return read
}

function readValue(value: unknown, name: string): unknown {
  if (Array.isArray(value)) return value.map((entry) => readValue(entry, name))
  return isRecord(value) ? readOptions(value, name) : value
}

/** Reads a chart from a note, without what would run or open something else for whoever looks at it. */
export function chartOptions(source: string): Record<string, unknown> {
  const options: unknown = JSON.parse(source)
  if (!isRecord(options)) throw new Error('The options of a chart are an object')
  return readOptions(options)
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The numbers by which a chart makes elements or goes over them again, and the most that a page bears. */
const most = new Map([
  ['splitNumber', 100],
  ['symbolRepeat', 500],
  ['layoutIterations', 100],
])

const atMost = (value: unknown, limit: number) => (typeof value === 'number' ? Math.min(value, limit) : value)

/** Elsewhere, the member may be a column of the chart's data. */
const held = (option: unknown, member: string, limit: number) =>
  isRecord(option) && member in option ? { ...option, [member]: atMost(option[member], limit) } : option

/** Symbols that fill a bar must not be so small, or lie so close, that millions have room in it. */
function symbolSize(size: unknown): unknown {
  if (Array.isArray(size)) return size.map(symbolSize)
  const length = Number.parseFloat(String(size))
  if (!(length > 0 && length < 1)) return size
  return typeof size === 'string' && size.includes('%') ? '1%' : 1
}

function symbolMargin(margin: unknown): unknown {
  const length = Number.parseFloat(String(margin))
  if (!(length < 0)) return margin
  return typeof margin === 'string' && margin.includes('%') ? `${Math.max(length, -40)}%` : 0
}

const yearOf = (day: unknown) => new Date(typeof day === 'number' ? day : String(day)).getFullYear()

/** A calendar has an element for each day. */
function calendar(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(calendar)
  if (!isRecord(value) || !Array.isArray(value.range)) return value
  const years = value.range.map(yearOf)
  if (!(Math.max(...years) - Math.min(...years) <= 20))
    throw new Error('A calendar of so many years cannot be drawn')
  return value
}

function matrix(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(matrix)
  if (!isRecord(value)) return value
  return { ...value, x: held(value.x, 'length', 100), y: held(value.y, 'length', 100) }
}

/** An option of a chart, held to what can be drawn: a few digits could keep the reader's page busy for hours. */
function heldOption(key: string, value: unknown): unknown {
  if (key === 'symbolSize') return symbolSize(value)
  if (key === 'symbolMargin') return symbolMargin(value)
  if (key === 'calendar') return calendar(value)
  if (key === 'matrix') return matrix(value)
  if (key === 'rippleEffect') return held(value, 'number', 20)
  return atMost(value, most.get(key) ?? Number.POSITIVE_INFINITY)
}
