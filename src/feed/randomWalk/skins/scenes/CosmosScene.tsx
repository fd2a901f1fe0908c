/*
 * Draws a night sky as a stack of SVG layers with a few translated captions. The stars and hills
 * are path strings computed once, when the module loads, from fixed seeds, so rendering only
 * places them and they look the same each time. The drawings share the constants for width and
 * height with the generators, which keeps the shapes and their view boxes in step.
 */
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { ridge } from './ridge.ts'
import { starField } from './starField.ts'

const [width, height] = [1600, 1000]
/**
 * A seed must not be 0, as the generator would then return 0 for good and pile the stars up in the
 * corner. Seed 7 first yields about 0.00016 and 0.595, so this path begins with `M0 595h0`.
 */
const faint = starField(7, 520, width, height)
const clear = starField(19, 130, width, height)
/**
 * The layers get fewer stars as their strokes get wider: 520, 130 and 26. The seeds must differ:
 * with a shared one, these 26 would lie exactly on the first 26 of another layer.
 */
const bright = starField(41, 26, width, height)

/**
 * The three peaks keep their places and proportions, and `tall` scales them together: 90 gives
 * heights of 90, 31.5 and 72. With a foot of 190 the first summit is at y 100, give or take the
 * roughness of 22. `bottom` has to equal the height of the horizon's view box, 300, for the shape
 * to reach its lower edge.
 */
const hills = (seed: number, foot: number, tall: number) =>
  ridge({
    seed,
    width,
    foot,
    bottom: 300,
    roughness: 22,
    peaks: [
      { x: 180, height: tall, spread: 260 },
      { x: 860, height: tall * 0.35, spread: 300 },
      { x: 1420, height: tall * 0.8, spread: 280 },
    ],
  })
const farHills = hills(5, 190, 90)
const nearHills = hills(31, 262, 74)

/**
 * Angles from 0 to 355 in steps of 5, without 360, which would draw the first tick twice. Those
 * divisible by 15, every third one, get the long mark: 24 long and 48 short.
 */
const ticks = Array.from({ length: 72 }, (_, index) => index * 5)

/** The sky from an observatory on a summer night. */
export function CosmosScene() {
  const { t } = useTranslation()
  return (
    <div className="scene scene-cosmos">
      <i className="cosmos-way" />
      <svg
        className="cosmos-stars"
        viewBox={`0 0 ${width} ${height}`}
        preserveAspectRatio="xMidYMid slice"
        role="presentation"
      >
        <path d={faint} strokeWidth="1.3" opacity="0.5" />
        <path d={clear} strokeWidth="2.2" opacity="0.75" />
      </svg>
      <svg
        className="cosmos-stars cosmos-twinkle"
        viewBox={`0 0 ${width} ${height}`}
        preserveAspectRatio="xMidYMid slice"
        role="presentation"
      >
        <path d={bright} strokeWidth="3.6" />
      </svg>
      <svg className="cosmos-reticle" viewBox="-200 -200 400 400" role="presentation">
        <circle r="196" />
        <circle r="150" strokeDasharray="2 7" />
        <circle r="92" />
        <path d="M-200 0h400M0-200v400" strokeDasharray="60 80" />
        {ticks.map((angle) => (
          <path key={angle} d={angle % 15 ? 'M0-196v7' : 'M0-196v15'} transform={`rotate(${angle})`} />
        ))}
      </svg>
      <svg className="cosmos-moon" viewBox="0 0 200 200" role="presentation">
        <defs>
          <radialGradient id="cosmos-moonlight" cx="0.36" cy="0.32" r="0.78">
            <stop offset="0" stopColor="#fffaf0" />
            <stop offset="0.5" stopColor="#e6dcc8" />
            <stop offset="0.86" stopColor="#9d97a0" />
            <stop offset="1" stopColor="#5f6078" />
          </radialGradient>
        </defs>
        <circle cx="100" cy="100" r="100" fill="url(#cosmos-moonlight)" />
        <g fill="#8d8796" opacity="0.28">
          <path d="M58 50q22-16 42-4t12 30-34 22-34-16 14-32z" />
          <path d="M118 70q20-8 30 8t-6 28-30 2-8-30z" />
          <path d="M70 122q18-10 38 0t10 26-36 10-22-22z" />
          <circle cx="142" cy="132" r="9" />
          <circle cx="46" cy="108" r="7" />
          <circle cx="120" cy="38" r="6" />
        </g>
      </svg>
      <svg className="cosmos-constellation" viewBox="0 0 260 130" role="presentation">
        <path d="M18 34L74 96L126 48L186 104L242 26" />
        <g>
          <circle cx="18" cy="34" r="4.500" />
          <circle cx="74" cy="96" r="5.500" />
          <circle cx="126" cy="48" r="6.500" />
          <circle cx="186" cy="104" r="4.500" />
          <circle cx="242" cy="26" r="5" />
        </g>
      </svg>
      <svg
        className="cosmos-horizon"
        viewBox={`0 0 ${width} 300`}
        preserveAspectRatio="none"
        role="presentation"
      >
        <path className="cosmos-far" d={farHills} />
        <path className="cosmos-near" d={nearHills} />
      </svg>
      <svg className="cosmos-dome" viewBox="0 0 120 90" role="presentation">
        <path d="M12 90V52h96v38z" />
        <path d="M14 50a46 46 0 0 1 92 0z" />
        <path className="cosmos-slit" d="M66 50V6q10 3 17 10v34z" />
        <path className="cosmos-slit" d="M28 64h9v12h-9z" />
      </svg>
      <p className="cosmos-readout">
        {t('summer-night-log')}
        <span>{t('august-2026')}</span>
        <span>{t('clear-weather')}</span>
      </p>
      <p className="cosmos-plate">
        <b>07</b>
        <span>
          {t('after-midnight')}
          <br />
          {t('old-thoughts-return')}
        </span>
      </p>
    </div>
  )
}
