import { createUnloadSwitch } from '../../../platform/askBeforeUnload.ts'

/** Closing the page would lose what is on its way, and what follows it. */
const askBeforeUnload = createUnloadSwitch()

/** Milliseconds. */
const timeToGoOn = 300

/** The last change of each secret, until the service has answered. Also those of a view that was closed meanwhile. */
const unanswered = new Map<string, Promise<unknown>>()

/** Without a connection, `fetchAppData` throws this. The change may have arrived. */
const isLost = (error: unknown) => error instanceof TypeError

/** Runs a change after the one before it, which it is built on: if that one is refused, so is this one. */
export function changeSecret<Answer>(id: string, change: () => Promise<Answer>): Promise<Answer> {
  const before = unanswered.get(id)?.catch((error) => {
    if (!isLost(error)) throw error
  })
  const answer = (before ?? Promise.resolve()).then(change)
  unanswered.set(id, answer)
  askBeforeUnload(true)
  const end = () => {
    if (unanswered.get(id) === answer) unanswered.delete(id)
    // What was typed since follows once the view has heard the answer.
    setTimeout(() => askBeforeUnload(unanswered.size > 0), timeToGoOn)
  }
  answer.then(end, (error) => {
    // The words are nowhere but in the view. It sends them once there is a connection, or has given them up.
    if (isLost(error)) window.addEventListener('online', end, { once: true })
    else end()
  })
  return answer
}

/** Settles once the changes of a secret have arrived or failed. */
export const afterSecretChanges = async (id: string) => {
  await unanswered.get(id)?.catch(() => undefined)
}
