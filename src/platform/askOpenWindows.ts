import { sleep } from './sleep.ts'

/*
 * Web Locks need a secure context. Where people open a service at home over plain http, the windows tell each other who is open.
 * An empty message asks for that.
 */

const openChannel = () => new BroadcastChannel('quenzo-windows')

/** Tells other windows the name of this one, now and when they ask, until its page ends. */
export function answerOtherWindows(name: string) {
  const channel = openChannel()
  channel.onmessage = ({ data }) => data || channel.postMessage(name)
  channel.postMessage(name)
}

let asking: Promise<Set<string>> | undefined

/**
 * Returns the names of the windows that answer, this one included. Each is told to `hear` at once. A second caller meanwhile
 * gets the same answers: while somebody types in one window, all others ask again and again.
 */
export const askOpenWindows = (hear: (name: string) => void) => {
  asking ??= ask(hear)
  return asking
}

async function ask(hear: (name: string) => void) {
  const names = new Set<string>()
  const channel = openChannel()
  channel.onmessage = ({ data }) => {
    if (!data) return
    names.add(data)
    hear(data)
  }
  channel.postMessage('')
  // They may be loading or busy.
  await sleep(4000)
  channel.close()
  asking = undefined
  return names
}
