import type { TElement } from 'platejs'
import type { Attributes } from '../tags.ts'

/**
 * What the editor knows of any block. An attribute that took the place of one would make it another block, or none:
 * `<callout type="warning">` would be gone with the next save.
 */
const ofEveryBlock = [
  'type',
  'children',
  'text',
  'indent',
  'listStyleType',
  'listStart',
  'listRestart',
  'listRestartPolite',
  'checked',
  'keptAttributes',
]

/** How the attributes of one kind of element stand for its properties. */
export interface PropertyNames {
  /** Further properties that are the editor's own, and no attribute of the same name. */
  own?: string[]
  /** Only these are read as JSON: a title "2024" is no number. */
  json?: string[]
}

const isOwn = (name: string, { own = [] }: PropertyNames) => ofEveryBlock.includes(name) || own.includes(name)

function fromJson(value: string): unknown {
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}

/** The properties that attributes stand for. Those whose name is taken wait in `keptAttributes` to be written back. */
export function readProperties(attributes: Attributes, names: PropertyNames): Record<string, unknown> {
  const { kept, free = [] } = Object.groupBy(Object.entries(attributes), ([name]) =>
    isOwn(name, names) ? 'kept' : 'free',
  )
  return {
    ...Object.fromEntries(
      free.map(([name, value]) => [name, names.json?.includes(name) ? fromJson(value) : value]),
    ),
    ...(kept && { keptAttributes: Object.fromEntries(kept) }),
  }
}

export const keptAttributesOf = ({ keptAttributes }: TElement): object =>
  typeof keptAttributes === 'object' && keptAttributes !== null ? keptAttributes : {}

/** The attributes that an element is written with. */
export const writeProperties = (element: TElement, names: PropertyNames): Record<string, unknown> => ({
  ...Object.fromEntries(Object.entries(element).filter(([name]) => !isOwn(name, names))),
  ...keptAttributesOf(element),
})
