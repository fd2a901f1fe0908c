import * as z from 'zod/mini'
import { byteLength } from '../runtimeLimits.ts'
import { integerOf } from '../schemaParts.ts'
import { identifier, markdownValue, type RemoteViewNode, remoteViewNodeSchema } from './remoteNodes.ts'

const revision = integerOf(0, Number.MAX_SAFE_INTEGER)

const remoteViewSchema = z.strictObject({
  uiVersion: z.literal('1.0.0'),
  tokenVersion: z.literal('1.0.0'),
  viewId: identifier,
  revision,
  root: remoteViewNodeSchema,
})

/** A page that an App describes as data. */
export type RemoteView = z.output<typeof remoteViewSchema>

export const remoteViewEventSchema = z.strictObject({
  viewId: identifier,
  revision,
  nodeId: identifier,
  eventId: identifier,
  name: z.enum(['press', 'change']),
  value: z.optional(z.union([markdownValue, z.boolean()])),
})

/** What the user has done on such a page. */
export type RemoteViewEvent = z.output<typeof remoteViewEventSchema>

const most = { bytes: 196_608, textBytes: 163_840, nodes: 128, depth: 12, handlers: 64 }

/** What people read of a node, without its children. */
export function remoteViewNodeTexts(node: RemoteViewNode): string[] {
  const texts = ['text', 'label', 'value', 'placeholder', 'description', 'error', 'title', 'body', 'alt']
  const found = Object.entries(node).flatMap(([name, value]) =>
    // The values of options are for the App alone.
    texts.includes(name) && !(node.type === 'select' && name === 'value') ? [value] : [],
  )
  const options = node.type === 'select' ? node.options.map(({ label }) => label) : []
  return [...found, ...options].filter((text) => typeof text === 'string' && text !== '')
}

function checkBudgets(root: RemoteViewNode) {
  const ids = new Set<string>()
  let [textBytes, handlers] = [0, 0]
  function visit(node: RemoteViewNode, depth: number) {
    if (depth > most.depth) throw new Error('Remote view depth budget exceeded')
    if (ids.size === most.nodes) throw new Error('Remote view node budget exceeded')
    if (ids.has(node.id)) throw new Error(`Duplicate remote node ID: ${node.id}`)
    ids.add(node.id)
    textBytes += remoteViewNodeTexts(node).reduce((sum, text) => sum + byteLength(text), 0)
    if (textBytes > most.textBytes) throw new Error('Remote view text budget exceeded')
    if ('onPress' in node || 'onChange' in node) handlers++
    if (handlers > most.handlers) throw new Error('Remote view event budget exceeded')
    if ('children' in node) for (const child of node.children) visit(child, depth + 1)
  }
  visit(root, 1)
}

function deepFreeze<T>(value: T): T {
  if (typeof value === 'object' && value !== null && !Object.isFrozen(value)) {
    Object.freeze(value)
    for (const member of Object.values(value)) deepFreeze(member)
  }
  return value
}

function serialize(value: unknown): string {
  try {
    const text = JSON.stringify(value)
    if (text !== undefined) return text
  } catch {
    // Circular.
  }
  throw new Error('Remote view must be JSON serializable')
}

/** Returns an immutable copy of a valid page, or throws: a page is never drawn in part. */
export function parseRemoteView(value: unknown): RemoteView {
  if (byteLength(serialize(value)) > most.bytes) {
    throw new Error('Remote view serialized byte budget exceeded')
  }
  const view = remoteViewSchema.parse(value)
  checkBudgets(view.root)
  return deepFreeze(view)
}
