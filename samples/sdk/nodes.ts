import type { RemoteViewNode } from '../../src/contracts/apps/remoteView/remoteNodes.ts'

interface Parent {
  children: (AppNode | false | undefined)[]
}

type Pressed = { onPress: () => unknown }
type Changed<Value> = { onChange: (value: Value) => unknown }

/** A node as an author writes it: ids may be left out, and handlers are functions. */
type Written<Node extends RemoteViewNode> = Omit<Node, 'id' | 'onPress' | 'onChange' | 'children'> & {
  /** Keeps a field as it is when other nodes appear before it. */
  id?: string
} & (Node extends { onPress: string } ? Pressed : unknown) &
  (Node extends { onChange: string }
    ? Changed<Node extends { checked: boolean } ? boolean : string>
    : unknown) &
  (Node extends { children: unknown } ? Parent : unknown)

type WrittenEach<Node> = Node extends RemoteViewNode ? Written<Node> : never

export type AppNode = WrittenEach<RemoteViewNode>

export type Handlers = Map<string, (value: unknown) => unknown>

/** Turns handlers into ids, which is all that the page may learn of them. */
export function toRemoteNode(node: AppNode, handlers: Handlers, place = 'quenzo-node'): object {
  const id = node.id === undefined ? place : `quenzo-id.${node.id}`
  const remote: Record<string, unknown> = { ...node, id }
  for (const name of ['onPress', 'onChange'] as const) {
    const handler = remote[name]
    if (typeof handler !== 'function') continue
    remote[name] = `${id}:${name}`
    handlers.set(`${id}:${name}`, (value) => handler(value))
  }
  if ('children' in node) {
    remote.children = node.children.flatMap((child, index) =>
      child ? toRemoteNode(child, handlers, `${index}.${id}`) : [],
    )
  }
  return remote
}
