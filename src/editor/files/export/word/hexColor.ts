let canvas: CanvasRenderingContext2D | null | undefined

/** A colour of a style sheet as six digits, as on white paper. Undefined for none. */
export function hexColor(color: string): string | undefined {
  if (!color || color === 'transparent') return undefined
  canvas ??= document.createElement('canvas').getContext('2d')
  if (!canvas) return undefined
  // Browsers ignore what is no colour.
  canvas.fillStyle = '#010203'
  canvas.fillStyle = color
  const parsed = canvas.fillStyle
  if (parsed === '#010203') return undefined
  if (parsed.startsWith('#')) return parsed.slice(1).toUpperCase()
  const [red = 0, green = 0, blue = 0, alpha = 1] = (parsed.match(/[\d.]+/g) ?? []).map(Number)
  const onWhite = (value: number) => Math.round(value * alpha + 255 * (1 - alpha))
  return [red, green, blue]
    .map((value) => onWhite(value).toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}
