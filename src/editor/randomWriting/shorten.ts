type Fault = string | undefined

const kindOf = (fault: Fault = '') => fault.split(':')[0]

/** Leaves out steps as long as the same kind of fault remains. The kind comes before the colon. */
export async function shorten<Step>(
  steps: Step[],
  fault: string,
  findFault: (steps: Step[]) => Promise<Fault>,
): Promise<Step[]> {
  let needed = steps
  for (let size = steps.length; size >= 1; size = Math.floor(size / 2)) {
    for (let from = 0; from < needed.length; ) {
      const fewer = needed.toSpliced(from, size)
      if (kindOf(await findFault(fewer)) === kindOf(fault)) needed = fewer
      else from += size
    }
  }
  return needed
}
