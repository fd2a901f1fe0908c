/** Silence still shows a thin bar. */
export const lowestPeak = 0.08

/** Of each bar at most so many samples are read, or a long recording would hold up the page. */
const samplesPerBar = 256

function peakBetween(samples: ArrayLike<number>, start: number, end: number): number {
  const stride = Math.max(1, Math.floor((end - start) / samplesPerBar))
  let peak = 0
  for (let place = start; place < end; place += stride) peak = Math.max(peak, Math.abs(samples[place] ?? 0))
  return peak
}

/** How loud a recording is in each of its parts, the loudest being 1. */
export function computeWaveformPeaks(samples: ArrayLike<number>, count: number): number[] {
  const edge = (bar: number) => Math.floor((bar * samples.length) / count)
  const peaks = Array.from({ length: count }, (_, bar) =>
    peakBetween(samples, edge(bar), Math.max(edge(bar) + 1, edge(bar + 1))),
  )
  const loudest = Math.max(0.001, ...peaks)
  return peaks.map((peak) => Math.min(1, Math.max(lowestPeak, peak / loudest)))
}
