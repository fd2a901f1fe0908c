/** A movement that swings into its place. */
export interface Spring {
  /** Seconds until it stands still. */
  duration: number
  /** From 0, straight to its place, to 1, which swings for long. */
  bounce: number
  /** What it starts with, per second: of a finger that lets go. */
  velocity: number
}

export interface Tween {
  /** Seconds. */
  duration: number
  easing: string
}

interface SpringOptions extends Partial<Spring> {
  reducedMotion?: boolean
}

const presets = {
  /** Answers a press. */
  responsive: { duration: 0.36, bounce: 0, velocity: 0 },
  /** Ends what a finger began. */
  gesture: { duration: 0.42, bounce: 0.18, velocity: 0 },
} satisfies Record<string, Spring>

/** The movements that dialogs, sheets, the drawer and the bottom bar share. */
export const motionTransition = (
  kind: keyof typeof presets,
  { reducedMotion = false, ...spring }: SpringOptions = {},
): Spring | Tween => (reducedMotion ? { duration: 0, easing: 'linear' } : { ...presets[kind], ...spring })
