/*
 * Builds a seascape from layers written from far to near: wave, shore, wave, shore, wave. Both
 * shores are computed once at load, and the waves are short path strings made on each render.
 * `data-distance` marks the depth of a layer for styling.
 */
import { ridge } from './ridge.ts'

/**
 * The summit at x 150 reaches y 66 before roughness, just above the lighthouse's base at y 74. As
 * the shore is painted after the tower, it hides that base; moving or lowering this peak would
 * leave the tower standing in the air.
 */
const farShore = ridge({
  seed: 11,
  width: 600,
  foot: 236,
  bottom: 240,
  roughness: 9,
  peaks: [
    { x: 150, height: 170, spread: 150 },
    { x: 350, height: 110, spread: 110 },
  ],
})
/**
 * Its main summit is on the right, so this shore runs out to the left, while the far one runs out
 * to the right.
 */
const nearShore = ridge({
  seed: 23,
  width: 600,
  foot: 236,
  bottom: 240,
  roughness: 10,
  peaks: [
    { x: 470, height: 190, spread: 170 },
    { x: 250, height: 100, spread: 110 },
  ],
})

/** Sea and sky, cut out of paper. */
export const IslandScene = () => (
  <div className="scene scene-island">
    <i className="island-sun" />
    <Cloud />
    <Cloud />
    <svg className="island-postmark" viewBox="0 0 220 120" role="presentation">
      <g fill="none" stroke="currentColor" strokeWidth="2.5">
        <circle cx="60" cy="60" r="52" />
        <circle cx="60" cy="60" r="44" strokeWidth="1.2" />
        <path d="M116 36q13-9 26 0t26 0 26 0 22-4M118 52q13-9 26 0t26 0 26 0 22-4M118 68q13-9 26 0t26 0 26 0 22-4M116 84q13-9 26 0t26 0 26 0 22-4" />
      </g>
      <g fill="currentColor" textAnchor="middle">
        <text x="60" y="46">
          ISLAND
        </text>
        <text x="60" y="66">
          POST
        </text>
        <text x="60" y="86">
          QUENZO
        </text>
      </g>
    </svg>
    <Wave distance="far" height={40} depth={16} />
    <svg className="island-shore" data-distance="far" viewBox="0 0 600 240" role="presentation">
      <g className="island-lighthouse">
        <path d="M137 74l5-62h16l5 62z" />
        <path className="island-stripe" d="M140.500 30h19l1 13h-21zM138.500 55h23l1 13h-25z" />
        <path className="island-roof" d="M138 12h24l-12-15z" />
      </g>
      <path d={farShore} />
    </svg>
    <Wave distance="middle" height={36} depth={18} />
    <svg className="island-shore" data-distance="near" viewBox="0 0 600 240" role="presentation">
      <path d={nearShore} />
    </svg>
    <Wave distance="near" height={44} depth={22} />
    <i className="island-leaf">☘</i>
    <i className="island-leaf">⌁</i>
    <i className="island-leaf">☘</i>
  </div>
)

const Cloud = () => (
  <svg className="island-cloud" viewBox="0 0 260 110" role="presentation">
    <path d="M36 100a32 32 0 0 1 2-64 50 50 0 0 1 92-12 40 40 0 0 1 62 18 30 30 0 0 1 30 58z" />
  </svg>
)

interface WaveProps {
  distance: 'near' | 'middle' | 'far'
  /**
   * The waterline, measured down from the top of a view box 200 high: a larger number lowers the
   * water.
   */
  height: number
  /**
   * Offset of the curve's control point. The crest rises only half as far: a depth of 16 at height
   * 40 swings between y 32 and 48.
   */
  depth: number
}

/**
 * Each repeat is a crest and its mirrored trough, 120 wide. Fourteen of them make 1680, enough to
 * pass the right edge at 1600; fewer than that would leave a slanted end in view.
 */
const Wave = ({ distance, height, depth }: WaveProps) => (
  <svg
    className="island-wave"
    data-distance={distance}
    viewBox="0 0 1600 200"
    preserveAspectRatio="none"
    role="presentation"
  >
    <path d={`M0 ${height}${`q30 ${-depth} 60 0t60 0`.repeat(14)}V200H0z`} />
  </svg>
)
