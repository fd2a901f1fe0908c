/** Pixels between the dots. */
const grid = 32

/** The stars of each constellation, in dots from the centre of the window. */
const constellations: [x: number, y: number][][] = [
  [
    [-20, -7],
    [-17, -9],
    [-14, -8],
    [-12, -10],
    [-9, -9],
  ],
  [
    [-21, 1],
    [-18, 2],
    [-17, 5],
    [-20, 6],
    [-21, 1],
  ],
  [
    [-13, 11],
    [-10, 9],
    [-7, 10],
    [-4, 12],
  ],
  [
    [9, -10],
    [12, -8],
    [15, -9],
    [17, -6],
    [20, -7],
  ],
  [
    [18, 0],
    [21, 2],
    [19, 4],
    [16, 3],
  ],
  [
    [8, 11],
    [11, 9],
    [13, 11],
    [17, 9],
    [20, 10],
  ],
]
const lines = constellations.map((stars) => `M${stars.map(([x, y]) => `${x * grid} ${y * grid}`).join('L')}`)
const stars = constellations.flat().map(([x, y]) => `M${x * grid} ${y * grid}h0`)

/** A grid of dots that drifts, some of them joined to constellations. */
export const StarMap = () => (
  <div className="skin-dots">
    <svg role="presentation">
      <defs>
        <pattern id="star-map-dots" width={grid} height={grid} patternUnits="userSpaceOnUse">
          <circle cx={grid / 2} cy={grid / 2} r="1.1" />
        </pattern>
      </defs>
      {/* The pattern begins at the centre, so that the stars lie on its dots at every size of the window. */}
      <svg x="50%" y="50%" overflow="visible" role="presentation">
        <rect
          x="-3024"
          y="-2000"
          width="6048"
          height="4000"
          fill="url(#star-map-dots)"
          transform="translate(16 16)"
        />
        <path className="skin-constellation" d={lines.join('')} />
      </svg>
    </svg>
    <svg className="skin-stars" role="presentation">
      <svg x="50%" y="50%" overflow="visible" role="presentation">
        <path d={stars.join('')} />
      </svg>
    </svg>
  </div>
)
