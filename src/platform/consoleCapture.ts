/** A console message, for problem reports. */
export interface ConsoleEntry {
  level: 'log' | 'info' | 'warn' | 'error'
  message: string
  /** ISO 8601. */
  time: string
}

const maxEntries = 100
const maxMessageLength = 2000
const levels = ['log', 'info', 'warn', 'error'] as const

const entries: ConsoleEntry[] = []
let installed = false

/** Records everything that is logged, besides printing it. */
export function installConsoleCapture() {
  if (installed) return
  installed = true
  for (const level of levels) {
    const write = console[level]
    console[level] = (...values: unknown[]) => {
      record(level, values)
      write.apply(console, values)
    }
  }
  window.addEventListener('error', (event) => {
    record('error', [event.message, `${event.filename}:${event.lineno}`])
  })
  window.addEventListener('unhandledrejection', (event) => {
    record('error', ['unhandledrejection', event.reason])
  })
}

export const getCapturedLogs = (): ConsoleEntry[] => [...entries]

function record(level: ConsoleEntry['level'], values: unknown[]) {
  try {
    const message = values.map(stringify).join(' ').slice(0, maxMessageLength)
    entries.push({ level, message, time: new Date().toISOString() })
    entries.splice(0, entries.length - maxEntries)
  } catch {
    // Values that cannot be converted to text must not break the code that logs them.
  }
}

function stringify(value: unknown): string {
  if (typeof value === 'string') return value
  if (value instanceof Error) return `${value.name}: ${value.message}`
  try {
    return JSON.stringify(value) ?? String(value)
  } catch {
    return String(value)
  }
}
