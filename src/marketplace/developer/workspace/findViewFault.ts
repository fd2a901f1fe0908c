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
    // All messages are "Invalid input".
    const details = Object.entries(issue).flatMap(([name, value]) =>
      told.includes(name) ? `${name} ${value}` : [],
    )
    return `${issue.path.join('.')}: ${[issue.code, ...details].join(', ')}`
  }
}
