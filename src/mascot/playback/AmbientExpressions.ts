import { expressionById, type MascotExpression } from '../geometry/mascotExpressions.ts'

const ambientExpressions: readonly (readonly [id: string, seconds: number])[] = [
  ['attentif', 1.4],
  ['surpris', 1.3],
  ['excite', 1.5],
  ['heureux', 1.8],
  ['hilare', 1.6],
  ['confus', 1.7],
  ['curieux', 2],
  ['timide', 1.8],
  ['somnolent', 2.2],
]

/** Lets a resting figure make a face now and then, never the same one twice in a row. */
export class AmbientExpressions {
  #nextAt: number
  #lastId = ''
  #isShown = false

  constructor(clock: number) {
    this.#nextAt = clock + pause()
  }

  /** Returns the expression to change to: "resting" for the usual one, and nothing while it stays. */
  next(clock: number, isResting: boolean): MascotExpression | 'resting' | undefined {
    if (clock < this.#nextAt) return
    if (this.#isShown) {
      this.#isShown = false
      this.#nextAt = clock + pause()
      return 'resting'
    }
    if (!isResting) {
      this.#nextAt = clock + 2
      return
    }
    const choices = ambientExpressions.filter(([id]) => id !== this.#lastId)
    const [id, seconds] = choices[Math.floor(Math.random() * choices.length)] ?? ['', 0]
    this.#lastId = id
    this.#isShown = true
    this.#nextAt = clock + seconds
    return expressionById(id)
  }
}

const pause = () => 8 + 8 * Math.random()
