import { isObject } from '../../contracts/isObject.ts'

/**
 * Parses the options of a chart in a note. Removes whatever could run a script or navigate, and limits whatever could
 * block the page: notes also come from other people.
 */
export function chartOptions(source: string): Record<string, unknown> {
  const options: unknown = JSON.parse(source)
  if (!isObject(options)) throw new Error('The options of a chart are an object')
  return sanitizeOptions(options)
}

function sanitizeOptions(options: Record<string, unknown>, parent = ''): Record<string, unknown> {
  const sanitized: Record<string, unknown> = {}
  for (const [name, original] of Object.entries(options)) {
    if (name === '__proto__') continue
    const value = limitOption(name, sanitizeOption(name, sanitizeValue(original, name), parent))
    if (value !== undefined) sanitized[name] = value
  }
  return sanitized
}

function sanitizeValue(value: unknown, name: string): unknown {
  if (Array.isArray(value)) return value.map((entry) => sanitizeValue(entry, name))
  return isObject(value) ? sanitizeOptions(value, name) : value
}

/** Options whose `target` is not a browsing context. */
const haveOwnTarget = new Set(['links', 'edges', 'visualMap'])

/**
 * Options inherit from each other, so a rule applies at any depth, except under parents where the same name is known to
 * mean something else.
 */
function sanitizeOption(name: string, value: unknown, parent: string): unknown {
  // Here, names are columns of the chart's data.
  if (parent === 'source') return value
  switch (name) {
    case 'tooltip':
      // Under "encode", it lists the columns to show.
      return parent === 'encode' ? value : textTooltip(value)
    // This table of the data is rendered as HTML.
    case 'dataView':
      return undefined
    case 'link':
    case 'sublink':
      return parent === 'axisPointer' || /^https?:\/\//i.test(String(value)) ? value : undefined
    // Without a target, links open in a new tab without access to this one.
    case 'target':
    case 'subtarget':
      return haveOwnTarget.has(parent) ? value : undefined
    // A regular expression of ten characters can backtrack for years.
    case 'reg':
      throw new Error('A chart that is filtered by a pattern cannot be drawn')
    default:
      return value
  }
}

/**
 * Renders tooltips as text. The default is HTML, which could contain a script. If `tooltip` is an array, ECharts uses
 * any object in it, including nested arrays.
 */
const textTooltip = (tooltip: unknown): unknown => {
  if (Array.isArray(tooltip)) return tooltip.filter(isObject).map(textTooltip)
  return isObject(tooltip) ? { ...tooltip, renderMode: 'richText' } : tooltip
}

/** Options that determine how many elements or iterations a chart takes. */
const limits = new Map([
  ['splitNumber', 100],
  ['symbolRepeat', 500],
  ['layoutIterations', 100],
])

/** A few digits in the options could block the page for hours. */
function limitOption(name: string, value: unknown): unknown {
  if (name === 'symbolSize') return limitSymbolSize(value)
  if (name === 'symbolMargin') return limitSymbolMargin(value)
  if (name === 'calendar') return checkCalendar(value)
  if (name === 'matrix') return limitMatrix(value)
  if (name === 'rippleEffect') return limitMember(value, 'number', 20)
  return limitNumber(value, limits.get(name) ?? Number.POSITIVE_INFINITY)
}

const limitNumber = (value: unknown, max: number) =>
  typeof value === 'number' ? Math.min(value, max) : value

/** For names that are only limited in this option: elsewhere, they may be columns of the chart's data. */
const limitMember = (option: unknown, member: string, max: number) =>
  isObject(option) && member in option ? { ...option, [member]: limitNumber(option[member], max) } : option

/** Repeated symbols fill a bar, so tiny or overlapping ones would add up to millions. */
function limitSymbolSize(size: unknown): unknown {
  if (Array.isArray(size)) return size.map(limitSymbolSize)
  const length = Number.parseFloat(String(size))
  if (!(length > 0 && length < 1)) return size
  return typeof size === 'string' && size.includes('%') ? '1%' : 1
}

function limitSymbolMargin(margin: unknown): unknown {
  const length = Number.parseFloat(String(margin))
  if (!(length < 0)) return margin
  return typeof margin === 'string' && margin.includes('%') ? `${Math.max(length, -40)}%` : 0
}

const yearOf = (day: unknown) => new Date(typeof day === 'number' ? day : String(day)).getFullYear()

/** A calendar renders an element for each day. */
function checkCalendar(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(checkCalendar)
  if (!isObject(value) || !Array.isArray(value.range)) return value
  const years = value.range.map(yearOf)
  if (!(Math.max(...years) - Math.min(...years) <= 20))
    throw new Error('A calendar of so many years cannot be drawn')
  return value
}

function limitMatrix(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(limitMatrix)
  if (!isObject(value)) return value
  return { ...value, x: limitMember(value.x, 'length', 100), y: limitMember(value.y, 'length', 100) }
}
