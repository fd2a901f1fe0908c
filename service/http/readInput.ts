import { TRPCError } from '@trpc/server'
import superjson, { type SuperJSONResult } from 'superjson'

/** What clients send beside plain JSON. */
const sentKinds = new Set<unknown>(['undefined', 'Date', 'number'])

const hasSentKinds = (tree: unknown): boolean =>
  Array.isArray(tree)
    ? tree.length === 1 && sentKinds.has(tree[0])
    : typeof tree !== 'object' || tree === null || Object.values(tree).every(hasSentKinds)

const isWithoutGaps = (value: unknown): boolean =>
  typeof value !== 'object' ||
  value === null ||
  ((!Array.isArray(value) || Object.keys(value).length === value.length) &&
    Object.values(value).every(isWithoutGaps))

/**
 * Reads what a client sends. Annotations can make a short request endless: lists with a member at place four billion, sets
 * that are built anew for each of their members, values that hold each other many times over.
 */
export function readInput({ json, meta }: SuperJSONResult): unknown {
  const { values, v } = meta ?? {}
  if (hasSentKinds(values)) {
    const input = superjson.deserialize({ json, meta: { values, v } })
    if (isWithoutGaps(input)) return input
  }
  throw new TRPCError({ code: 'BAD_REQUEST', message: 'This request cannot be read' })
}
