/*
 * Composes a scene from sprites written as rows of letters and from hills cut into steps.
 * `PixelArt` turns each run of a letter into a box of that letter's colour, so a sprite is edited
 * by changing its text. The hills come from `ridge`, whose sloping lines are rewritten once at
 * load as horizontal and vertical ones.
 */
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { PixelArt } from './PixelArt.tsx'
import { ridge } from './ridge.ts'

/**
 * All rows must be as long as the first, here 14, because `PixelArt` takes the drawing's width
 * from that one. The top row becomes the single box `M5 0h4v1h-4z`.
 */
const tree = [
  '.....dddd.....',
  '...ddggggdd...',
  '..dgggllgggd..',
  '.dggllllggggd.',
  '.dgglllggggdd.',
  'dggggggggggddd',
  'dgglggggggdddd',
  'dgggglggggdddd',
  '.dggggggddddd.',
  '..dddggddddd..',
  '....ddbbdd....',
  '......bt......',
  '......bt......',
  '......bt......',
  '.....bbtt.....',
]
/**
 * A row may hold several runs of a colour: the one that starts with `wwcc` gives three white boxes
 * and two pale blue ones.
 */
const cloud = [
  '.......wwwww............',
  '.....wwwwwwwww..wwww....',
  '...wwwwwwwwwwwwwwwwww...',
  '..wwwwwwwwwwwwwwwwwwwww.',
  'wwwwwwwwwwwwwwwwwwwwwwww',
  'wwccwwwwwwwwwwwwcccwwwww',
  '..ccccccccccccccccccc...',
]
/**
 * Case matters: `r` and `R` are two reds of the roof, `s` and `S` two tones of the wall.
 */
const house = [
  '................kk..',
  '.....rrrrrrrrr..kk..',
  '....rRRRRRRRRRr.kk..',
  '...rRRRRRRRRRRRrkk..',
  '..rRRrRRRrRRRrRRRr..',
  '.rRRRRRRRRRRRRRRRRr.',
  'rrrrrrrrrrrrrrrrrrrr',
  '.SssssssssssssssssS.',
  '.SsskkkksssskkkkssS.',
  '.SsskyykssskkyykssS.',
  '.SsskyykssssbbbbssS.',
  '.SsskkkksssbttttbsS.',
  '.SssssssssssbttybsS.',
  '.SssssssssssbttttsS.',
  '.SSSSSSSSSSSbttttSS.',
]
/**
 * The dots between the legs have no colour, so whatever lies behind the bench shows through.
 */
const bench = [
  'tttttttttttttttt',
  'bbbbbbbbbbbbbbbb',
  '.k............k.',
  'tttttttttttttttt',
  '.k............k.',
  'tttttttttttttttt',
  'bbbbbbbbbbbbbbbb',
  '.k............k.',
  '.k............k.',
]

/** Hills of square pixels. */
const hills = (seed: number, foot: number, tall: number) =>
  ridge({
    seed,
    width: 400,
    foot,
    bottom: 100,
    roughness: 8,
    peaks: [
      { x: 60, height: tall, spread: 70 },
      { x: 210, height: tall * 0.5, spread: 60 },
      { x: 340, height: tall * 0.8, spread: 80 },
    ],
  }).replace(/L(\d+) ([\d.]+)/g, (_, x: string, y: string) => `H${x}V${Math.round(Number(y) / 4) * 4}`)
/**
 * Heights snap to multiples of 4: `L12 45.3` becomes `H12V44`. The pattern matches no minus sign,
 * so the outline has to stay below y 0. Here the highest summit is at 70 - 46 = 24, or 16 with the
 * full roughness.
 */
const farHills = hills(9, 70, 46)
/**
 * Shares the far hills' summit positions but tops out near y 50, which leaves a strip of the far
 * ones visible above it.
 */
const nearHills = hills(27, 84, 34)

/** A weekend in a handheld game. */
export function PixelScene() {
  const { t } = useTranslation()
  return (
    <div className="scene scene-pixel">
      <PixelArt rows={cloud} className="pixel-cloud" />
      <PixelArt rows={cloud} className="pixel-cloud" />
      <svg
        className="pixel-hills"
        viewBox="0 0 400 100"
        preserveAspectRatio="none"
        shapeRendering="crispEdges"
        role="presentation"
      >
        <path d={farHills} fill="#a9d7b0" />
        <path d={nearHills} fill="#84c48b" />
      </svg>
      <i className="pixel-meadow" />
      <i className="pixel-river" />
      <PixelArt rows={house} className="pixel-house" />
      <PixelArt rows={tree} className="pixel-tree" />
      <PixelArt rows={tree} className="pixel-tree" />
      <PixelArt rows={tree} className="pixel-tree" />
      <PixelArt rows={bench} className="pixel-bench" />
      <i className="pixel-walker">♬</i>
      <p className="pixel-status">
        <span>{t('perfect-walk-day')}</span>
        <span>● ● ●</span>
        <span>{t('saturday')}</span>
      </p>
      <p className="pixel-dialog">
        {t('found-old-time-by-bench')}
        <i>▼</i>
      </p>
    </div>
  )
}
