const isRightToLeft = () => document.documentElement.dir === 'rtl'

/** -1 where lines run from right to left. Turns pixels to the right into pixels along the line, and back. */
export const inlineSign = () => (isRightToLeft() ? -1 : 1)

/** The distance of a point from the side of the window where lines begin. */
export const inlinePosition = (x: number) => (isRightToLeft() ? window.innerWidth - x : x)

const opposite: Record<string, string> = { ArrowLeft: 'ArrowRight', ArrowRight: 'ArrowLeft' }

/** An arrow key by where it points along the line: "ArrowRight" goes on, "ArrowLeft" back. */
export const inlineKey = (key: string) => (isRightToLeft() && opposite[key]) || key
