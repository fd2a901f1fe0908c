/**
 * Draws five stats as a polygon on a radar chart. Each value becomes a distance from the centre,
 * pointOn turns an axis and a distance into coordinates, and polygon joins these into SVG points.
 * Stats and labels are matched by index, so both lists need the same order.
 */
const centre = 80
const radius = 60
const axes = 5

/** A point on an axis, the first of which points straight up. */
function pointOn(axis: number, distance: number): [x: number, y: number] {
  // Subtracting a quarter turn makes axis 0 point up, since y grows downwards in SVG: pointOn(0,
  // 60) is [80, 20]. The other axes follow clockwise, 72 degrees apart.
  const angle = (2 * Math.PI * axis) / axes - Math.PI / 2
  return [centre + distance * Math.cos(angle), centre + distance * Math.sin(angle)]
}

/**
 * Distances of 60 on the first two axes give "80.00,20.00 137.06,61.46".
 */
const polygon = (distances: readonly number[]) =>
  distances
    .map((distance, axis) =>
      pointOn(axis, distance)
        .map((part) => part.toFixed(2))
        .join(),
    )
    .join(' ')

interface StatRadarProps {
  /** Five values from 0 to 100. */
  stats: readonly number[]
  labels: readonly string[]
}

export function StatRadar({ stats, labels }: StatRadarProps) {
  // Scales 0 to 100 onto the radius: a value of 50 lies 30 units from the centre.
  const distances = stats.map((value) => (radius * value) / 100)
  return (
    <svg viewBox="0 0 160 160" role="img" aria-label="Companion attributes" className="stat-radar">
      {[0.25, 0.5, 0.75, 1].map((part) => (
        <polygon key={part} className="stat-radar-grid" points={polygon(stats.map(() => radius * part))} />
      ))}
      {labels.map((label, axis) => {
        const [x, y] = pointOn(axis, radius)
        return <line key={label} className="stat-radar-grid" x1={centre} y1={centre} x2={x} y2={y} />
      })}
      <polygon className="stat-radar-value" points={polygon(distances)} />
      {labels.map((label, axis) => {
        // A label without a stat gets its dot at the centre.
        const [x, y] = pointOn(axis, distances[axis] ?? 0)
        // Beyond the outer ring at 60, so that the labels stay clear of the grid.
        const [labelX, labelY] = pointOn(axis, 76)
        return (
          <g key={label}>
            <circle cx={x} cy={y} r="2.5" />
            <text x={labelX} y={labelY} textAnchor="middle" dominantBaseline="middle">
              {label}
            </text>
          </g>
        )
      })}
    </svg>
  )
}
