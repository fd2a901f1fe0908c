/** Prints a measurement. One over its limit makes the run fail. */
export function report(name: string, value: number, limit?: number, unit = 'ms') {
  // Everything takes some time: the page did not do what should be measured.
  if (unit === 'ms' && !(value > 0)) throw new Error(`"${name.trim()}" has measured nothing`)
  const isOver = limit !== undefined && value > limit
  const verdict = limit === undefined ? '' : `   ${isOver ? 'OVER' : 'of'} ${limit}`
  console.log(`${name.padEnd(48)}${value.toFixed(1).padStart(7)} ${unit.padEnd(2)}${verdict}`)
  if (isOver) process.exitCode = 1
}
