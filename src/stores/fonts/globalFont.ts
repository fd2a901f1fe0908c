/** Pixels. */
export const DEFAULT_FONT_SIZE = 16
export const DEFAULT_FONT_WEIGHT = 400

/** The size of text in notes where the rest has the default size. */
const defaultContentSize = 14

const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

export function clampFontSize(value: unknown): number {
  const size = Number(value)
  return Number.isFinite(size) ? within(Math.round(size), 13, 20) : DEFAULT_FONT_SIZE
}

export function clampFontWeight(value: unknown): number {
  const weight = Number(value)
  return Number.isFinite(weight) ? within(Math.round(weight / 100) * 100, 300, 700) : DEFAULT_FONT_WEIGHT
}

/** Shows all text in the given size and weight. Every measure of the page follows the size. */
export function applyGlobalFont(size: unknown, weight: unknown) {
  const pixels = clampFontSize(size)
  const { style } = document.documentElement
  style.fontSize = `${pixels}px`
  style.setProperty('--app-font-size', `${pixels}px`)
  style.setProperty('--app-content-font-size', `${(defaultContentSize * pixels) / DEFAULT_FONT_SIZE}px`)
  document.body.style.fontWeight = String(clampFontWeight(weight))
}
