/*
 * Draws an ink landscape: two mountain ranges, two stalks of bamboo and a short translated poem.
 * The ranges are computed once at load by `ridge` and filled with gradients that fade towards the
 * foot. The far one is painted first, so the near one covers it where they overlap.
 */
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { ridge } from './ridge.ts'

/**
 * Takes each summit as x, height and spread. The width of 1200 and the bottom of 420 repeat the
 * view box of the mountains and must change with it.
 */
const range = (seed: number, foot: number, roughness: number, tops: [number, number, number][]) =>
  ridge({
    seed,
    width: 1200,
    foot,
    bottom: 420,
    roughness,
    peaks: tops.map(([x, height, spread]) => ({ x, height, spread })),
  })
const farMountains = range(3, 400, 26, [
  [260, 250, 120],
  [420, 330, 90],
  [560, 210, 150],
  [900, 190, 170],
])
/**
 * This range is almost flat between its summits at 150 and 820: at x 420 its slopes add only about
 * 6. That gap leaves the highest far summit, 330 at the same x, in view.
 */
const nearMountains = range(17, 410, 34, [
  [150, 150, 150],
  [820, 200, 130],
  [1010, 300, 120],
  [1150, 190, 120],
])

/** Mountains, bamboo and a sun, in ink on rice paper. */
export function InkScene() {
  const { t } = useTranslation()
  return (
    <div className="scene scene-ink">
      <i className="ink-sun" />
      <svg className="ink-mountains" viewBox="0 0 1200 420" preserveAspectRatio="none" role="presentation">
        <defs>
          <linearGradient id="ink-far" x2="0" y2="1">
            <stop offset="0.1" stopColor="#5c6a70" stopOpacity="0.5" />
            <stop offset="0.85" stopColor="#8b979a" stopOpacity="0" />
          </linearGradient>
          <linearGradient id="ink-near" x2="0" y2="1">
            <stop offset="0.15" stopColor="#2c3539" stopOpacity="0.72" />
            <stop offset="0.95" stopColor="#5a666a" stopOpacity="0.04" />
          </linearGradient>
        </defs>
        <path d={farMountains} fill="url(#ink-far)" />
        <path d={nearMountains} fill="url(#ink-near)" />
      </svg>
      <Bamboo />
      <Bamboo />
      <p className="ink-poem">
        <span>{t('mountains-still')}</span>
        <span>{t('days-long')}</span>
        <span>{t('chance-encounter')}</span>
        <b>{t('record-seal')}</b>
      </p>
    </div>
  )
}

/**
 * Each leaf is scaled, then turned about its stalk end, then moved to x and y, close to a joint or
 * the top of the stem. Angles run clockwise: 28 points right and down, 140 left and down. The pair
 * of y and angle is the React key, so no two leaves may share both.
 */
const leaves: [x: number, y: number, angle: number, size: number][] = [
  [26, 120, 28, 1],
  [26, 120, 62, 0.8],
  [24, 122, 118, 0.9],
  [27, 236, 40, 1.1],
  [27, 236, 76, 0.85],
  [23, 238, 140, 1],
  [23, 238, 108, 0.7],
  [28, 352, 34, 0.9],
  [28, 352, 68, 1],
  [22, 12, 24, 0.9],
  [22, 12, 70, 1.1],
  [20, 12, 116, 1],
]

const Bamboo = () => (
  <svg className="ink-bamboo" viewBox="0 0 130 600" role="presentation">
    <path
      className="ink-stem"
      d="M20 0q4 58 4 116M24 122q3 56 3 110M27 238q2 56 1 110M28 354q0 62-2 118M26 478q-2 62-4 122"
    />
    <path className="ink-joint" d="M18 119h13M20 235h14M21 351h14M19 475h14" />
    {leaves.map(([x, y, angle, size]) => (
      <path
        key={`${y} ${angle}`}
        d="M0 0q34-12 88 3q-50 10-88-3z"
        transform={`translate(${x} ${y}) rotate(${angle}) scale(${size})`}
      />
    ))}
  </svg>
)
