// Runs the service as a child process, and starts it again when it has crashed or hangs.
import { type ChildProcess, fork } from 'node:child_process'
import { join } from 'node:path'

const program = join(import.meta.dirname, '..', 'service', 'main.ts')

/** Seconds without a message. The service sends one each second. */
const patience = 30

/** Seconds before the next start, if the service has ended twice in a minute, and for a stop. */
const pause = 10

/** `kill` ends npm alone, and the service would go on without it. */
const npm = process.env.npm_lifecycle_event && process.ppid

let service: ChildProcess
let isReady = false
let isStopping = false
// Counted here, not by the clock: a laptop that wakes up has missed no message.
let silence = 0
let sinceEnd = 60

function start() {
  isReady = false
  service = fork(program)
  service.on('message', () => {
    isReady = true
    silence = 0
  })
  service.on('exit', (code, signal) => {
    const isMeant = isStopping || code === 0
    // It has said why it can't start, as with a port that is taken.
    const isRefused = !isReady && code !== null
    if (isMeant || isRefused) process.exit(code ?? 1)
    console.error(`The service has ended by itself (${signal ?? code}), and starts again.`)
    setTimeout(start, sinceEnd < 60 ? pause * 1000 : 0)
    sinceEnd = 0
  })
}

function stop() {
  if (isStopping) return
  isStopping = true
  if (!service.connected) process.exit()
  // The service ends itself when it has lost its parent.
  service.disconnect()
  setTimeout(() => service.kill('SIGKILL'), pause * 1000)
}

start()
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
setInterval(() => {
  silence++
  sinceEnd++
  if (npm && process.ppid !== npm) stop()
  // It no longer hears any other signal.
  if (isReady && silence > patience) service.kill('SIGKILL')
}, 1000)
