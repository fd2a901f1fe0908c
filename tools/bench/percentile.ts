export const percentile = (times: number[], percent: number) =>
  times.toSorted((a, b) => a - b)[Math.max(0, Math.ceil((times.length * percent) / 100) - 1)] ?? 0
