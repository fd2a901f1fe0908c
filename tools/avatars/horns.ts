import { both, line, oval, shape } from './shapes.ts'

/** Out to the sides and up. */
export const cowHorns = (colour: string, spread = 1) =>
  both(shape(`M74 66Q${70 - 22 * spread} 66 ${60 - 22 * spread} 36Q${64 - 10 * spread} 52 84 52Z`, colour))

/** Long, and bent backwards. */
export const bentHorns = (colour: string, { height = 50, lean = 16, width = 12 } = {}) =>
  both(line(`M82 64Q${80 - lean * 0.3} ${64 - height * 0.6} ${78 - lean} ${64 - height}`, colour, width))

export const antlers = (colour: string, width = 8) =>
  both(line('M82 62Q70 44 48 40Q38 34 36 20M70 49Q66 34 70 20M52 41Q44 46 32 44', colour, width))

/** As broad as shovels. */
export const moosePalms = (colour: string) =>
  both(shape('M84 78Q66 74 52 72Q22 74 16 38Q26 46 28 30Q37 44 42 30Q48 46 57 36Q61 58 88 66Z', colour))

/** Knobs on stalks, as giraffes and snails have them. */
export const knobs = (
  stalk: string,
  knob: string,
  { apart = 18, y = 34, size = 8, width = 8, lean = 3 } = {},
) =>
  both(
    line(`M${100 - apart + lean} ${y + 32}L${100 - apart} ${y}`, stalk, width) +
      oval(100 - apart, y, size, size, knob),
  )
