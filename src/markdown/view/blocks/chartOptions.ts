import { heldOption, isRecord } from './heldOption.ts'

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
