import * as z from 'zod/mini'
import { parseRemoteView } from '../../../contracts/apps/remoteView/remoteView.ts'

/** What the schema tells of a fault beside its place. */
const told = ['expected', 'minimum', 'maximum', 'pattern', 'values', 'options', 'keys']

/** Says why a page can't be drawn, or nothing if it can: "root.children.2.label: too_small, minimum 1". */
export function findViewFault(view: unknown): string | undefined {
  try {
    parseRemoteView(view)
    return undefined
  } catch (error) {
    if (!(error instanceof z.core.$ZodError)) return (error as Error).message
    const [issue] = error.issues
    if (!issue) return error.message
    // What a choice of single values takes stands one level deeper.
    const choices = issue.code === 'invalid_union' ? issue.errors.flat() : []
    const values = choices.flatMap((choice) => (choice.code === 'invalid_value' ? choice.values : []))
    // All messages are "Invalid input".
    const details = Object.entries(values.length > 0 ? { ...issue, values } : issue).flatMap(
      ([name, value]) => (told.includes(name) ? `${name} ${value}` : []),
    )
    return `${issue.path.join('.')}: ${[issue.code, ...details].join(', ')}`
  }
}
