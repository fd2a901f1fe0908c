import { createUnloadSwitch } from '../../../platform/askBeforeUnload.ts'

/** Closing the page would lose what is on its way, and what follows it. */
const askBeforeUnload = createUnloadSwitch()

/** Milliseconds. */
const timeToGoOn = 300

/** The last change of each secret, while it runs. Also those of a view that was closed meanwhile. */
const running = new Map<string, Promise<unknown>>()

/** Runs a change after the one before it, which it is built on: if that one is refused, so is this one. */
export function changeSecret<Answer>(id: string, change: () => Promise<Answer>): Promise<Answer> {
  const before = running.get(id)?.catch((error) => {
    // Without a connection, `fetch` throws this. The change may have arrived.
    if (!(error instanceof TypeError)) throw error
  })
  const answer = (before ?? Promise.resolve()).then(change)
  running.set(id, answer)
  askBeforeUnload(true)
  const end = () => {
    if (running.get(id) === answer) running.delete(id)
    // What was typed since follows once the view has heard the answer.
    setTimeout(() => askBeforeUnload(running.size > 0), timeToGoOn)
  }
  answer.then(end, end)
  return answer
}

/** Settles once the changes of a secret have arrived or failed. */
export const afterSecretChanges = async (id: string) => {
  await running.get(id)?.catch(() => undefined)
}
