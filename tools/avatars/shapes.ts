// The square is 200 wide, and every face looks straight out of it: what is drawn for the left side is mirrored.

export const ink = '#2e2723'

export const oval = (x: number, y: number, width: number, height: number, fill: string, turn = 0) =>
  `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${height}" fill="${fill}"${
    turn ? ` transform="rotate(${turn} ${x} ${y})"` : ''
  }/>`

export const shape = (path: string, fill: string) => `<path d="${path}" fill="${fill}"/>`

export const line = (path: string, colour: string = ink, width = 4) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/** Draws the left side on the right too. */
export const both = (left: string) => `${left}<g transform="matrix(-1 0 0 1 200 0)">${left}</g>`

/** Puts what was drawn around the point 0 0 into its place, and stretches it. */
export const at = (x: number, y: number, drawing: string, width = 1, height = width) =>
  `<g transform="translate(${x} ${y}) scale(${width} ${height})">${drawing}</g>`

export const turned = (drawing: string, degrees: number, x: number, y: number) =>
  `<g transform="rotate(${degrees} ${x} ${y})">${drawing}</g>`
