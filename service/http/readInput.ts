import { TRPCError } from '@trpc/server'
import superjson, { type SuperJSONResult } from 'superjson'

/** What clients send beside plain JSON. */
const sentKinds = new Set<unknown>(['undefined', 'Date', 'number'])

const hasSentKinds = (tree: unknown): boolean =>
  Array.isArray(tree)
    ? tree.length === 1 && sentKinds.has(tree[0])
    : typeof tree !== 'object' || tree === null || Object.values(tree).every(hasSentKinds)

/** For each wrong member, a fault would be noted, with a kilobyte of memory. */
const mostMembers = 50_000

function hasFewMembers(sent: unknown): boolean {
  let room = mostMembers
  const fits = (value: unknown): boolean => {
    if (--room < 0) return false
    if (typeof value !== 'object' || value === null) return true
    return (Array.isArray(value) ? value : Object.values(value)).every(fits)
  }
  return fits(sent)
}

/** From then on, a new member is an error. */
function closeLists(value: unknown) {
  if (typeof value !== 'object' || value === null) return
  if (Array.isArray(value)) Object.preventExtensions(value)
  for (const member of Object.values(value)) closeLists(member)
}

/**
 * Reads what a client sends. Annotations can make a short request endless: lists with a member at place four billion, sets
 * that are built anew for each of their members, values that hold each other many times over.
 */
export function readInput(sent: SuperJSONResult): unknown {
  try {
    const { json, meta } = sent
    if (!hasFewMembers(json)) throw new Error('too many members')
    const plain = superjson.deserialize<typeof json>({ json })
    if (!meta?.values) return plain
    if (!hasSentKinds(meta.values)) throw new Error('unknown kind')
    closeLists(plain)
    return superjson.deserialize({ json: plain, meta: { values: meta.values, v: meta.v } }, { inPlace: true })
  } catch (cause) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'This request cannot be read', cause })
  }
}
