/** The last lines of the console, for people who report a problem. */
export interface ConsoleEntry {
  level: 'log' | 'info' | 'warn' | 'error'
  message: string
  /** ISO 8601. */
  time: string
}

const mostEntries = 100
const longestMessage = 2000
const levels = ['log', 'info', 'warn', 'error'] as const

const entries: ConsoleEntry[] = []
let installed = false

function textOf(part: unknown): string {
  if (typeof part === 'string') return part
  if (part instanceof Error) return `${part.name}: ${part.message}`
  try {
    return JSON.stringify(part) ?? String(part)
  } catch {
    return String(part)
  }
}

function record(level: ConsoleEntry['level'], parts: unknown[]) {
  try {
    const message = parts.map(textOf).join(' ').slice(0, longestMessage)
    entries.push({ level, message, time: new Date().toISOString() })
    entries.splice(0, entries.length - mostEntries)
  } catch {
    // A value that cannot even be written as text must not break the code that logged it.
  }
}

export function installConsoleCapture() {
  if (installed) return
  installed = true
  for (const level of levels) {
    const write = console[level]
    console[level] = (...parts: unknown[]) => {
      record(level, parts)
      write.apply(console, parts)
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
