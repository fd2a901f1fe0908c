interface Palette {
  a: string
  b: string
  c: string
  glow: string
}

interface CoverStyle extends Palette {
  /** Background images on top of a gradient from a to b. */
  pattern: (palette: Palette) => string
  /** The vertical and horizontal position of the label. */
  label: readonly ['start' | 'center' | 'end', 'start' | 'center' | 'end']
  /** Of the label, if not left-aligned. */
  textAlign?: 'center' | 'right'
  decorations: readonly ('dots' | 'ring' | 'tilted-line' | 'dashed-line' | 'nine-dots' | 'corner')[]
}

const light = (share: number) => `rgb(255 255 255 / ${share}%)`
const lines = (angle: string, gap: number, line: string) =>
  `repeating-linear-gradient(${angle}, ${line} 0 1px, transparent 1px ${gap}px)`

export const generatedCoverStyles: readonly CoverStyle[] = [
  {
    a: '#172554',
    b: '#0f766e',
    c: '#67e8f9',
    glow: 'rgb(34 211 238 / 42%)',
    pattern: ({ glow }) =>
      `radial-gradient(circle at 18% 22%, ${glow}, transparent 45%), linear-gradient(135deg, transparent 45%, ${light(12)})`,
    label: ['start', 'end'],
    decorations: ['dots'],
  },
  {
    a: '#4c1d95',
    b: '#be185d',
    c: '#f9a8d4',
    glow: 'rgb(244 114 182 / 42%)',
    pattern: ({ a, b }) =>
      `repeating-radial-gradient(circle at 72% 45%, ${light(16)} 0 1px, transparent 1px 20px), linear-gradient(135deg, ${a}, ${b})`,
    label: ['center', 'center'],
    textAlign: 'center',
    decorations: ['dots', 'ring'],
  },
  {
    a: '#052e16',
    b: '#15803d',
    c: '#bef264',
    glow: 'rgb(163 230 53 / 38%)',
    pattern: ({ glow }) =>
      `linear-gradient(120deg, ${glow}, transparent 48%), ${lines('90deg', 38, light(10))}`,
    label: ['end', 'start'],
    decorations: ['dots'],
  },
  {
    a: '#431407',
    b: '#c2410c',
    c: '#fdba74',
    glow: 'rgb(251 146 60 / 42%)',
    pattern: ({ glow }) =>
      `radial-gradient(ellipse at 30% 100%, ${glow}, transparent 60%), linear-gradient(160deg, ${light(10)}, transparent 55%)`,
    label: ['end', 'end'],
    textAlign: 'right',
    decorations: ['dots'],
  },
  {
    a: '#111827',
    b: '#1d4ed8',
    c: '#a5b4fc',
    glow: 'rgb(96 165 250 / 40%)',
    pattern: ({ a, b, c }) => `linear-gradient(132deg, ${a} 28%, ${b} 28% 72%, ${c} 72%)`,
    label: ['center', 'start'],
    decorations: ['tilted-line'],
  },
  {
    a: '#3f0d2e',
    b: '#7e22ce',
    c: '#e879f9',
    glow: 'rgb(217 70 239 / 38%)',
    pattern: ({ glow }) =>
      `${lines('135deg', 14, light(14))}, radial-gradient(circle, ${glow}, transparent 50%)`,
    label: ['center', 'end'],
    textAlign: 'center',
    decorations: ['dashed-line'],
  },
  {
    a: '#082f49',
    b: '#0369a1',
    c: '#7dd3fc',
    glow: 'rgb(56 189 248 / 40%)',
    pattern: ({ glow }) =>
      `${lines('0deg', 24, light(8))}, ${lines('90deg', 24, light(8))}, radial-gradient(circle at 82% 18%, ${glow}, transparent 36%)`,
    label: ['start', 'start'],
    decorations: ['nine-dots'],
  },
  {
    a: '#292524',
    b: '#a16207',
    c: '#fde68a',
    glow: 'rgb(245 158 11 / 38%)',
    pattern: ({ a, b, c }) => `conic-gradient(from 210deg at 18% 82%, ${a}, ${b} 24% 76%, ${c})`,
    label: ['end', 'center'],
    textAlign: 'right',
    decorations: ['corner'],
  },
]
