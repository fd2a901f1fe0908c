import { isObject } from '../isObject.ts'

export const alignments = ['left', 'center', 'right', 'end', 'justify'] as const
export type Alignment = (typeof alignments)[number]

const cellSides = ['top', 'right', 'bottom', 'left'] as const
type CellSide = (typeof cellSides)[number]

/** The row and column of a cell, from 0. */
type Place = [row: number, column: number]

export interface CellLook {
  /** How many rows and columns the cell covers. */
  rows?: number
  columns?: number
  background?: string
  align?: Alignment
  /** Sides without a line. */
  open?: CellSide[]
}

/** What Markdown can't say of a block's looks. Sizes are in pixels, and 0 is the usual one. */
export interface BlockLayout {
  align?: Alignment
  /** Steps that neither a list nor a toggle gives the block. */
  indent?: number
  /** The alignment of list items, by their number in the lists that follow. */
  items?: Record<string, Alignment>
  columns?: number[]
  rows?: number[]
  margin?: number
  cells?: (CellLook & { at: Place[] })[]
}

export const mostSteps = 40
export const largestSize = 4000

type Check = (value: unknown) => boolean

const isIn =
  (values: readonly unknown[]): Check =>
  (value) =>
    values.includes(value)
const isWhole =
  (least: number, most: number): Check =>
  (value) =>
    Number.isInteger(value) && Number(value) >= least && Number(value) <= most
const isListOf =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(check)
const isRecordOf =
  (checks: Record<string, Check>): Check =>
  (value) =>
    isObject(value) &&
    Object.entries(value).every(([key, one]) => Object.hasOwn(checks, key) && checks[key]?.(one))

/** No address: a background picture would tell a stranger who opens the note. */
const color = /^(?:#[\da-f]{3,8}|[a-z]{3,25}|(?:rgb|hsl)a?\([\d\s.,%/]{1,50}\))$/i
export const isColor: Check = (value) => typeof value === 'string' && color.test(value)

const isSize = isWhole(0, largestSize)
const isSpan = isWhole(1, 10_000)
const isIndex = isWhole(0, 100_000)
const isAlignment = isIn(alignments)
const isPlace: Check = (value) => isListOf(isIndex)(value) && Array.isArray(value) && value.length === 2
const isItems: Check = (value) =>
  isObject(value) && Object.entries(value).every(([key, one]) => /^\d{1,6}$/.test(key) && isAlignment(one))

const isLayout = isRecordOf({
  align: isAlignment,
  indent: isWhole(1, mostSteps),
  items: isItems,
  columns: isListOf(isSize),
  rows: isListOf(isSize),
  margin: isSize,
  cells: isListOf(
    isRecordOf({
      at: isListOf(isPlace),
      rows: isSpan,
      columns: isSpan,
      background: isColor,
      align: isAlignment,
      open: isListOf(isIn(cellSides)),
    }),
  ),
})

const comment = /^<!-- layout (\{[^<>\n]+\}) -->$/

/** Reads the comment before a block. Anybody may have written it, so all of it must make sense. */
export function readLayout(source: string): BlockLayout | undefined {
  const [, json] = comment.exec(source) ?? []
  if (!json) return undefined
  try {
    const layout = JSON.parse(json)
    return isLayout(layout) ? layout : undefined
  } catch {
    return undefined
  }
}

/** Returns the comment to write before a block, or undefined if Markdown says it all. */
export function writeLayout(layout: BlockLayout): string | undefined {
  const json = JSON.stringify(layout)
  return json === '{}' ? undefined : `<!-- layout ${json} -->`
}

interface MergedCell {
  row: number
  column: number
  rows: number
  columns: number
}

/** The cells of a table that cover others. Only empty ones can be covered, or their text would be lost. */
export function mergedCells(
  { cells = [] }: BlockLayout,
  size: { rows: number; columns: number },
  isEmpty: (row: number, column: number) => boolean,
): MergedCell[] {
  const merged = cells.flatMap(({ at, rows = 1, columns = 1 }) =>
    rows * columns > 1 ? at.map(([row, column]) => ({ row, column, rows, columns })) : [],
  )
  // Cells that overlap again and again would take minutes.
  const area = merged.reduce((sum, { rows, columns }) => sum + rows * columns, 0)
  if (area > size.rows * size.columns) return []
  const taken = new Set<string>()
  return merged.filter(({ row, column, rows, columns }) => {
    if (row + rows > size.rows || column + columns > size.columns) return false
    const places = Array.from(
      { length: rows * columns },
      (_, index): Place => [row + Math.floor(index / columns), column + (index % columns)],
    )
    const isFree = places.every(
      (place, index) => !taken.has(place.join()) && (index === 0 || isEmpty(...place)),
    )
    if (isFree) for (const place of places) taken.add(place.join())
    return isFree
  })
}
