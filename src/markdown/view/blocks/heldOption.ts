export const isRecord = (value: unknown): value is Record<string, unknown> =>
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
export function heldOption(key: string, value: unknown): unknown {
  if (key === 'symbolSize') return symbolSize(value)
  if (key === 'symbolMargin') return symbolMargin(value)
  if (key === 'calendar') return calendar(value)
  if (key === 'matrix') return matrix(value)
  if (key === 'rippleEffect') return held(value, 'number', 20)
  return atMost(value, most.get(key) ?? Number.POSITIVE_INFINITY)
}
