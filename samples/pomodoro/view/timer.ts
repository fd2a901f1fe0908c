export type Phase = 'focus' | 'break' | 'rest'

export interface Timer {
  phase: Phase
  /** How long each phase takes. */
  minutes: Record<Phase, number>
  /** Rounds of work since the last long break. */
  rounds: number
  /** Milliseconds that are left while the timer stands still. */
  left: number
  /** When the phase ends, in milliseconds since 1970, while the timer runs. */
  endsAt?: number
}

const minute = 60_000
/** Minutes by which a phase becomes longer or shorter. */
const step = 5
const longest = 90
export const roundsBeforeRest = 4

export const newTimer: Timer = {
  phase: 'focus',
  minutes: { focus: 25, break: 5, rest: 15 },
  rounds: 0,
  left: 25 * minute,
}

export const lengthOf = ({ phase, minutes }: Timer) => minutes[phase] * minute

export const leftAt = ({ left, endsAt }: Timer, now: number) =>
  endsAt === undefined ? left : Math.max(0, endsAt - now)

export const isUntouched = (timer: Timer) => timer.endsAt === undefined && timer.left === lengthOf(timer)

/** Whether both are in the same phase, and end at the same time. */
export const isSame = (one: Timer, other: Timer) =>
  one.phase === other.phase &&
  one.rounds === other.rounds &&
  one.left === other.left &&
  one.endsAt === other.endsAt

const begin = ({ endsAt, ...timer }: Timer, phase: Phase): Timer => ({
  ...timer,
  phase,
  left: timer.minutes[phase] * minute,
})

export const startOver = (timer: Timer) => begin(timer, timer.phase)

export const toggle = ({ endsAt, ...timer }: Timer, now: number): Timer =>
  endsAt === undefined
    ? { ...timer, endsAt: now + timer.left }
    : { ...timer, left: leftAt({ ...timer, endsAt }, now) }

/** The next phase. Work that was skipped is no round. */
export function next(timer: Timer, isDone: boolean): Timer {
  if (timer.phase === 'rest') return begin({ ...timer, rounds: 0 }, 'focus')
  if (timer.phase === 'break') return begin(timer, 'focus')
  const rounds = timer.rounds + (isDone ? 1 : 0)
  return begin({ ...timer, rounds }, rounds >= roundsBeforeRest ? 'rest' : 'break')
}

export function changeLength(timer: Timer, direction: -1 | 1): Timer {
  const length = Math.min(longest, Math.max(step, timer.minutes[timer.phase] + direction * step))
  return startOver({ ...timer, minutes: { ...timer.minutes, [timer.phase]: length } })
}
