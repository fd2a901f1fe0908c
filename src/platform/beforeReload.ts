import { sleep } from './sleep.ts'

/** Milliseconds. A device that does not answer must not keep anybody from signing in. */
const timeLimit = 5000

const running = new Set<Promise<unknown>>()

/** The application does not load the page anew before this has ended: a reload would lose what is being stored. */
export function finishBeforeReload(work: Promise<unknown>) {
  const end = work.catch(() => {}).finally(() => running.delete(end))
  running.add(end)
}

/** Resolves when the page may load anew. */
export async function readyToReload() {
  // What ends may have begun something else.
  const finish = async () => {
    while (running.size > 0) await Promise.all(running)
  }
  await Promise.race([finish(), sleep(timeLimit)])
}
