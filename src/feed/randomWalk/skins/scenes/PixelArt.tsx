/** A colour of the drawing for each letter; every other character is transparent. */
const colours: Record<string, string> = {
  k: '#2f3b3a',
  d: '#2f6b4f',
  g: '#4d9a5f',
  l: '#8bc96e',
  b: '#7a5238',
  t: '#a67650',
  w: '#ffffff',
  c: '#cfe6f2',
  r: '#c5523f',
  R: '#e07a5a',
  s: '#f6e6c4',
  S: '#dcc39a',
  y: '#ffd866',
  u: '#5aa9d6',
}

interface PixelArtProps {
  /** One character for each pixel. */
  rows: readonly string[]
  className?: string
}

export function PixelArt({ rows, className }: PixelArtProps) {
  return (
    <svg
      className={className}
      viewBox={`0 0 ${rows[0]?.length ?? 0} ${rows.length}`}
      shapeRendering="crispEdges"
      role="presentation"
    >
      {Object.entries(colours).map(([letter, colour]) => {
        const path = pixelsOf(rows, letter)
        return path && <path key={letter} d={path} fill={colour} />
      })}
    </svg>
  )
}

/** The path of all pixels of one colour, with one box for each run. */
const pixelsOf = (rows: readonly string[], letter: string): string =>
  rows
    .flatMap((row, y) =>
      [...row.matchAll(new RegExp(`${letter}+`, 'g'))].map(
        ({ index, 0: run }) => `M${index} ${y}h${run.length}v1h-${run.length}z`,
      ),
    )
    .join('')
