/** The service accepted the first requests of a change, and then refused one. */
export class PartlyRefused<Answers = unknown> extends Error {
  readonly acceptedIds: string[]
  readonly answers: Answers

  constructor(cause: unknown, acceptedIds: string[], answers: Answers) {
    super(cause instanceof Error ? cause.message : String(cause), { cause })
    this.acceptedIds = acceptedIds
    this.answers = answers
  }
}

export const isPartlyRefused = <Answers>(error: unknown): error is PartlyRefused<Answers> =>
  error instanceof PartlyRefused

/** Splits ids into several requests: the service limits their number. */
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
      throw start === 0 ? error : new PartlyRefused(error, ids.slice(0, start), answers)
    }
  }
  return answers
}
