import { heldOption, isRecord } from './heldOption.ts'

const links = new Set(['link', 'sublink'])

/** Tooltips are drawn as text. As HTML, which is the library's way, they could hold a script. */
const asText = (tooltip: unknown): unknown => {
  if (Array.isArray(tooltip)) return tooltip.map(asText)
  return isRecord(tooltip) ? { ...tooltip, renderMode: 'richText' } : tooltip
}

/** Reads a chart from a note, without what would run or open something else for whoever looks at it. */
export const chartOptions = (source: string): Record<string, unknown> =>
  JSON.parse(source, (key, value: unknown) => {
    if (key === 'tooltip') return asText(value)
    // The table of the data is made of HTML too.
    if (key === 'dataView' || key === '__proto__') return undefined
    if (links.has(key) && !/^https?:\/\//i.test(String(value))) return undefined
    return heldOption(key, value)
  })
