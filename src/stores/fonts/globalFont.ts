import { clamp } from '../../platform/clamp.ts'

/** Pixels. */
export const DEFAULT_FONT_SIZE = 16
export const DEFAULT_FONT_WEIGHT = 400

/** Text size of notes at the default font size. */
const defaultContentSize = 14

export function clampFontSize(value: unknown): number {
  const size = Number(value)
  return Number.isFinite(size) ? clamp(Math.round(size), 13, 20) : DEFAULT_FONT_SIZE
}

export function clampFontWeight(value: unknown): number {
  const weight = Number(value)
  return Number.isFinite(weight) ? clamp(Math.round(weight / 100) * 100, 300, 700) : DEFAULT_FONT_WEIGHT
}

/** Applies size and weight to the whole page, whose lengths in `rem` scale with the size. */
export function applyGlobalFont(size: unknown, weight: unknown) {
  const pixels = clampFontSize(size)
  const { style } = document.documentElement
  style.fontSize = `${pixels}px`
  style.setProperty('--app-font-size', `${pixels}px`)
  style.setProperty('--app-content-font-size', `${(defaultContentSize * pixels) / DEFAULT_FONT_SIZE}px`)
  document.body.style.fontWeight = String(clampFontWeight(weight))
}
