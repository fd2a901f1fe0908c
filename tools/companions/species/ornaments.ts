/*
 * Small ornaments, each drawn around its own origin and then placed, so that moving or turning one
 * needs no new points.
 */
import { rimOf } from '../figure/colours.ts'
import { ball, line, placed, solid } from '../figure/shapes.ts'

/**
 * Five petals 72 degrees apart; the heart comes last and covers their inner ends.
 */
export const flower = (x: number, y: number, size: number, colour: string) =>
  placed(
    [0, 72, 144, 216, 288]
      .map((turn) =>
        placed(ball(0, -size * 0.52, size * 0.36, size * 0.46, colour, { rim: 4 }), 0, 0, 1, turn),
      )
      .join('') + ball(0, 0, size * 0.28, size * 0.28, '#ffb938', { rim: 4 }),
    x,
    y,
  )

/**
 * Grows upwards from its base, so turn swings the tip around the stem.
 */
export const leaf = (x: number, y: number, length: number, turn: number, colour = '#8fcf6a') =>
  placed(
    solid(
      `0,4,0 ${-length * 0.3},${-length * 0.45} 0,${-length},0 ${length * 0.3},${-length * 0.45}`,
      colour,
      { rim: 5 },
    ) + line(`M0 ${-length * 0.16}V${-length * 0.66}`, rimOf(colour), 3),
    x,
    y,
    1,
    turn,
  )

export const star = (x: number, y: number, size: number, colour = '#ffd84d') =>
  placed(
    solid(
      Array.from({ length: 10 }, (_, index): [number, number, number] => {
        // Starts at the top and goes on in steps of 36 degrees.
        const angle = (index * Math.PI) / 5
        // Odd points lie at half the reach, which leaves five tips.
        const reach = index % 2 ? size * 0.5 : size
        return [Math.sin(angle) * reach, -Math.cos(angle) * reach, 0.5]
      }),
      colour,
      { rim: 5 },
    ),
    x,
    y,
  )
