/** The service has accepted the change of some files, and then refused. */
export class PartlyRefused extends Error {
  readonly acceptedIds: string[]

  constructor(cause: unknown, acceptedIds: string[]) {
    super(cause instanceof Error ? cause.message : String(cause), { cause })
    this.acceptedIds = acceptedIds
  }
}

/** Sends ids in as many calls as their number needs: the service takes only so many at a time. */
export async function sendInParts<Answer>(
  ids: string[],
  mostAtOnce: number,
  send: (ids: string[]) => Promise<Answer>,
): Promise<Answer[]> {
  const answers: Answer[] = []
  for (let start = 0; start < ids.length; start += mostAtOnce) {
    try {
      answers.push(await send(ids.slice(start, start + mostAtOnce)))
    } catch (error) {
      throw start === 0 ? error : new PartlyRefused(error, ids.slice(0, start))
    }
  }
  return answers
}
