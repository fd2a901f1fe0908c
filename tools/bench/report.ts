import { percentile } from './percentile.ts'

/** Says how something measured compares with its limit, where it has one. What is over makes the run fail. */
export function report(name: string, value: number, limit?: number, unit = 'ms') {
  const isOver = limit !== undefined && value > limit
  const verdict = limit === undefined ? '' : `   ${isOver ? 'OVER' : 'of'} ${limit}`
  console.log(`${name.padEnd(40)}${value.toFixed(1).padStart(7)} ${unit.padEnd(2)}${verdict}`)
  if (isOver) process.exitCode = 1
}

/** The same for several runs: their median, and then each. A single one over the limit fails, too. */
export function reportRuns(name: string, values: number[], limit: number, unit = 'ms') {
  report(name, percentile(values, 50), limit, unit)
  const over = values.filter((value) => value > limit).length
  console.log(`      ${over} of ${values.length} runs over it: ${values.map(Math.round).join(', ')}`)
  if (over > 0) process.exitCode = 1
}
