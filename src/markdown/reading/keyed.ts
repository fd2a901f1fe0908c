import { cloneElement, isValidElement, type ReactNode } from 'react'

/** Names elements by their places, as React asks of every list: the ones of a text never move. */
export const keyed = (nodes: ReactNode[]): ReactNode[] =>
  nodes.map((node, place) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: see above
    isValidElement(node) && node.key === null ? cloneElement(node, { key: place }) : node,
  )
