/*
 * Composes one SVG string from layers, back to front: what comes later in the template covers what
 * came before. Scattered details take their numbers from a single generator shared by the whole
 * module, so adding, removing or moving one random call changes everything drawn after it. Sea,
 * glitter, hills and windows hang on the horizon line, while the garden in front uses fixed
 * coordinates.
 */
import { seededRandom } from './random.ts'

export const width = 1920
export const height = 1200
const horizon = 640
const sun = { x: 1340, y: 560 }

/**
 * Created once when the module loads, so a second drawing in the same process goes on in the
 * sequence instead of starting over.
 */
const random = seededRandom(2026)
const between = (low: number, high: number) => low + random() * (high - low)
/**
 * An empty list gives undefined despite the cast.
 */
const pick = <T>(items: readonly T[]) => items[Math.floor(random() * items.length)] as T
const repeat = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

/** What the brush paints after: a garden above the sea on a summer evening, in plain shapes. */
export const gardenDrawing =
  () => `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
  <defs>
    ${gradient('sky', ['#c3d9ea', '#dbe2ea 0.3', '#f5ddd0 0.62', '#fbcfa8 0.86', '#ffc48f'])}
    ${gradient('sea', ['#f2bd9d', '#c9b0ae 0.16', '#8fa9bb 0.45', '#5c8ba3'])}
    ${gradient('bank', ['#86a878', '#4f7d5c 0.4', '#2f5a49'])}
    <radialGradient id="glow"><stop offset="0" stop-color="#fff4cf"/><stop offset="0.25" stop-color="#ffe0a0" stop-opacity="0.75"/><stop offset="1" stop-color="#ffcf8a" stop-opacity="0"/></radialGradient>
  </defs>
  <rect width="${width}" height="${horizon}" fill="url(#sky)"/>
  ${clouds()}
  <circle cx="${sun.x}" cy="${sun.y}" r="380" fill="url(#glow)" opacity="0.75"/>
  <circle cx="${sun.x}" cy="${sun.y}" r="44" fill="#fff6dc"/>
  <rect y="${horizon}" width="${width}" height="${height - horizon}" fill="url(#sea)"/>
  ${glitter()}
  ${headlands()}
  ${lanterns()}
  <path d="M0 820C260 800 420 900 700 960S1180 985 1380 930 1700 800 1920 790V1200H0z" fill="url(#bank)"/>
  <path d="M800 1200C850 1110 1000 1090 985 1030S965 985 1004 966h22C1000 992 1060 1010 1062 1050S1060 1130 1150 1200z" fill="#e8cfae"/>
  <path d="M800 1200C850 1110 1000 1090 985 1030S965 985 1004 966h8C985 990 1010 1010 1014 1040S900 1130 870 1200z" fill="#d3b490"/>
  ${cypresses()}
  ${lamp(330, 700)}
  ${lamp(1640, 690)}
  ${flowers()}
</svg>`

/**
 * An entry is a colour with an optional offset. Without one, the first entry gets 0 and any other
 * gets 1, so those in between must name theirs. The gradient runs from top to bottom.
 */
function gradient(id: string, colours: string[]): string {
  const stops = colours.map((entry, index) => {
    const [colour, offset = index === 0 ? 0 : 1] = entry.split(' ')
    return `<stop offset="${offset}" stop-color="${colour}"/>`
  })
  return `<linearGradient id="${id}" x2="0" y2="1">${stops.join('')}</linearGradient>`
}

const clouds = () =>
  repeat(70, () => {
    const y = between(170, 560)
    // Runs from 0 at the top of the band to 1 at its bottom, y 560. From the middle, y 365, clouds
    // take the warm colours, and their height factor falls from 1.3 to 0.3, so they flatten
    // towards the horizon.
    const warm = (y - 170) / 390
    const colour = pick(warm > 0.5 ? ['#ffd9bd', '#f7b99b', '#ffe9cf'] : ['#f3e9ee', '#e6d6e2', '#ffffff'])
    return `<ellipse cx="${between(0, width)}" cy="${y}" rx="${between(60, 240)}" ry="${between(5, 20) * (1.3 - warm)}" fill="${colour}" opacity="${between(0.25, 0.7)}"/>`
  })

/** The sun on the water, and the crests of small waves. */
const glitter = () =>
  repeat(150, () => {
    // The power crowds the glints near the horizon: a draw of 0.5 gives a depth of about 0.38, so
    // y is about 769 and the glint lies within 83 pixels of the sun's x.
    const depth = random() ** 1.4
    const y = horizon + 4 + depth * 330
    const x = sun.x + between(-1, 1) * (26 + depth * 150)
    return `<ellipse cx="${x}" cy="${y}" rx="${between(8, 26 + depth * 50)}" ry="${1.5 + depth * 4}" fill="#ffe9bd" opacity="${between(0.5, 0.95)}"/>`
  }) +
  repeat(170, () => {
    // Without the power, these crests spread evenly over the depth, and over the whole width.
    const depth = random()
    return `<ellipse cx="${between(0, width)}" cy="${horizon + 10 + depth * 330}" rx="${between(14, 30 + depth * 70)}" ry="${1 + depth * 3}" fill="${pick(['#d9cfcb', '#7898ad', '#4f7d96'])}" opacity="0.5"/>`
  })

function headlands() {
  const windows = repeat(46, () => {
    const x = between(0, 300)
    // Windows climb the slope on the left: at x 0 they may stand up to 62 pixels above the base
    // line, at x 300 less than 6.
    const y = horizon - 8 - Math.max(0, 1 - x / 330) * between(0, 62)
    return `<rect x="${x}" y="${y}" width="6" height="7" fill="#ffdf8e"/><rect x="${x - 5}" y="${y - 6}" width="17" height="5" fill="#c98f7c"/>`
  })
  return `<path d="M0 520C90 515 150 560 230 580S380 628 470 ${horizon + 4}H0z" fill="#8f9db4"/>
    <path d="M0 560C70 556 130 590 210 606S320 632 360 ${horizon + 8}H0z" fill="#75879c"/>${windows}
    <path d="M1920 566C1840 560 1780 596 1700 612S1580 634 1530 ${horizon + 4}H1920z" fill="#a093ab"/>
    <path d="M1752 590l5-66h14l5 66z" fill="#fbf1e2"/><path d="M1754 524h20l-10-14z" fill="#c0604f"/>
    <circle cx="1764" cy="520" r="34" fill="url(#glow)"/>`
}

/** Lamps on a cord from one side of the garden to the other. */
function lanterns() {
  // The cord hangs from 318 at both edges to 508 in the middle, x 960. Outside 0 to 1920 the base
  // of the power is negative and the result NaN, so x must stay within the picture.
  const sag = (x: number) => 318 + 190 * (1 - ((x - 960) / 960) ** 2) ** 0.9
  // 49 points, 40 apart, end exactly at 1920.
  const cord = Array.from({ length: 49 }, (_, index) => `${index * 40} ${sag(index * 40)}`).join('L')
  const bulbs = repeat(17, (index) => {
    // The 17 bulbs run from 60 to 1852, inside the range that sag accepts.
    const x = 60 + index * 112
    const y = sag(x) + 17
    return `<circle cx="${x}" cy="${y}" r="44" fill="url(#glow)"/><ellipse cx="${x}" cy="${y}" rx="12" ry="15" fill="#fff6d2" stroke="#f0b860" stroke-width="3"/><path d="M${x - 5} ${y - 15}h10v6h-10z" fill="#6a5a5c"/>`
  })
  return `<path d="M${cord}" fill="none" stroke="#7a6a70" stroke-width="3"/>${bulbs}`
}

/**
 * Each row holds the middle x, the y of the foot, the height and the half width. The first tree
 * thus reaches from y 860 up to 460.
 */
const cypresses = () =>
  [
    [70, 860, 400, 46],
    [176, 880, 300, 36],
    [1840, 850, 430, 50],
    [1742, 862, 280, 34],
  ]
    .map(([x = 0, foot = 0, tall = 0, wide = 0]) => {
      const tree = (scale: number) =>
        `M${x} ${foot - tall}C${x + wide * scale} ${foot - tall * 0.55} ${x + wide * scale} ${foot - 20} ${x} ${foot}S${x - wide * scale} ${foot - tall * 0.55} ${x} ${foot - tall}z`
      // The same outline twice: a wide dark one, and a narrow light one shifted 9 pixels towards
      // the middle of the picture.
      return `<path d="${tree(1.15)}" fill="#33594c"/><path d="${tree(0.5)}" fill="#5d8567" transform="translate(${x < 960 ? 9 : -9} 12)"/>`
    })
    .join('')

/**
 * The glow comes first so that post and lantern stay crisp on top of it.
 */
const lamp = (x: number, top: number) =>
  `<circle cx="${x}" cy="${top}" r="130" fill="url(#glow)"/>
  <path d="M${x - 4} ${top + 20}h8v240h-8z" fill="#3b4a4c"/>
  <path d="M${x - 17} ${top - 22}h34l-7 46h-20z" fill="#fff1bf"/>
  <path d="M${x - 23} ${top - 22}h46l-23-20z" fill="#3b4a4c"/>`

/** Small and pale far away, large and bright in front; the path stays free. */
const flowers = () =>
  repeat(2600, (index) => {
    // Grows with the index, so far flowers are drawn first and nearer ones cover them.
    const near = (index / 2600) ** 0.8
    const x = between(-20, width + 20)
    const edge = Math.abs(x - 980) / 960
    // The bed follows the curve of the bank. In the middle, where edge is 0, y goes from 985 to
    // 1220; where edge is 1, from 820 to 1185.
    const y = 985 - edge ** 1.7 * 165 + near * (235 + edge * 130)
    // The gap widens from 24 pixels on each side of x 1015 far away to nearly 189 around x 980 in
    // front.
    if (Math.abs(x - 1015 + near * 35) < 24 + near * 165) return ''
    const size = 2.5 + near * 9
    // Slow waves over x give neighbours the same bed, so colours form patches. The result can
    // reach 5, which the remainder below wraps to the first bed.
    const kind = Math.floor((Math.sin(x / 130) + Math.sin(x / 47 + near * 4) + 2) * 1.5)
    const colour = pick(beds[kind % beds.length] ?? [])
    return random() < 0.42
      ? `<path d="M${x} ${y}q${between(-8, 8)} ${-size * 2.4} ${between(-10, 10)} ${-size * 4}" stroke="${pick(['#3f7355', '#6d9a66', '#2c5546', '#93b573'])}" stroke-width="${size * 0.5}" fill="none"/>`
      : `<ellipse cx="${x}" cy="${y - size * 2}" rx="${size}" ry="${size * 0.8}" fill="${colour}"/>`
  })

/**
 * Defined after its user, which works because flowers runs only once gardenDrawing is called.
 */
const beds = [
  ['#a58fd0', '#8672bd', '#c9b8e6'],
  ['#f2a3a8', '#e57f8e', '#fbd0cd'],
  ['#fff7ea', '#fbe6c4', '#f4d27e'],
  ['#ec8f6a', '#f7b27c', '#d96a5b'],
  ['#e9b3d3', '#d58bbd', '#fff0f4'],
]
