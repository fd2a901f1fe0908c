/**
 * Returns a function that finds the next equal run of delimiters, such as the "``" that closes a code span. Call it
 * with increasing offsets. Runs are indexed once, because searching from each would take quadratic time.
 */
export function closingRuns(text: string, delimiters: RegExp) {
  const places = new Map<string, number[]>()
  for (const { 0: run, index } of text.matchAll(delimiters)) {
    const known = places.get(run)
    if (known) known.push(index)
    else places.set(run, [index])
  }
  for (const known of places.values()) known.reverse()

  return (run: string, from: number): number | undefined => {
    const ahead = places.get(run) ?? []
    while ((ahead.at(-1) ?? Infinity) < from) ahead.pop()
    return ahead.at(-1)
  }
}
