const steps = [0.5, 1, 1.5, 2]

export const maxScale = 2
export const minScale = 0.5

export const nextStep = (scale: number) => steps.find((step) => step > scale) ?? maxScale

export const previousStep = (scale: number) => steps.findLast((step) => step < scale) ?? minScale

/** The scale for a percentage that was typed. Undefined if it is no number. */
export function parseScale(text: string): number | undefined {
  // In Turkish, the sign comes first.
  const percent = Number.parseFloat(text.replace('%', ''))
  if (Number.isNaN(percent)) return undefined
  return Math.min(Math.max(Math.round(percent) / 100, minScale), maxScale)
}

/** How far a picture moves along one axis. Its far edge may not pass the middle of the window. */
export function panned(distance: number, start: number, end: number, size: number): number {
  const isPastMiddle = distance > 0 ? start + distance > size / 2 : end + distance < size / 2
  return isPastMiddle ? 0 : distance
}
