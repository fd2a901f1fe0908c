import { ownTask } from '../../platform/ownTask.ts'

/** Milliseconds between two frames in which a piece of work may begin. The rest belongs to the scrolling. */
const turnLength = 8
/** The same for what is urgent: frames of empty places are of no use to anybody. */
const urgentTurnLength = 32

export interface Work {
  isUrgent: boolean
  /** Each has a task of its own: together, and with the browser tidying its memory, they would hold up a frame. */
  steps: (() => void)[]
}

/** Does one piece of work after another, as many between two frames as there is time for. */
export class Turns {
  readonly #nextWork: () => Work | undefined
  /** When the first work since the last frame began. */
  #turnStart: number | undefined
  #frame = 0
  #callOff: (() => void) | undefined

  constructor(nextWork: () => Work | undefined) {
    this.#nextWork = nextWork
  }

  /** Goes on until no work is left. Who calls it with each frame of a quick swing does not make it wait anew. */
  start() {
    const work = this.#callOff ? undefined : this.#nextWork()
    if (!work) return
    const spent = this.#turnStart === undefined ? 0 : performance.now() - this.#turnStart
    if (spent >= (work.isUrgent ? urgentTurnLength : turnLength)) return
    // What is next may be something else by then.
    this.#callOff = ownTask(() => this.#take(this.#nextWork()?.steps ?? []), work.isUrgent)
  }

  stop() {
    cancelAnimationFrame(this.#frame)
    this.#callOff?.()
    this.#callOff = this.#turnStart = undefined
  }

  #take([step, ...rest]: Work['steps']) {
    if (this.#turnStart === undefined) this.#beginTurn()
    step?.()
    // The step has taken the list off the page, whose last card would be next for ever.
    if (!this.#callOff) return
    this.#callOff = rest.length > 0 ? ownTask(() => this.#take(rest), true) : undefined
    this.start()
  }

  #beginTurn() {
    this.#turnStart = performance.now()
    this.#frame = requestAnimationFrame(() => {
      this.#turnStart = undefined
      this.start()
    })
  }
}
