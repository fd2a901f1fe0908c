import { core } from 'zod'

/** Collects what is wrong with a release, so that its author hears of everything at once. */
export class Faults {
  readonly found: string[] = []

  add(fault: string) {
    if (!this.found.includes(fault)) this.found.push(fault)
  }

  /** Returns what could be read, or takes down why not, and where. */
  read<Value>(read: () => Value, place: readonly string[] = []): Value | undefined {
    try {
      return read()
    } catch (error) {
      if (error instanceof core.$ZodError) {
        for (const { path, message } of error.issues) this.add(`${[...place, ...path].join('.')}: ${message}`)
      } else this.add(error instanceof Error ? error.message : String(error))
      return undefined
    }
  }
}
