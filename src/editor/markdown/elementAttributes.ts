import type { TElement } from 'platejs'
import type { Attributes } from './htmlTag.ts'

/** Defines how the attributes of a tag map to the properties of its element. */
export interface AttributeNames {
  /** Properties that the editor uses itself. An attribute of the same name means something else. */
  reserved?: string[]
  /** Only these are parsed as JSON, since a title "2024" is no number. */
  json?: string[]
}

/**
 * Reserved in every block. An attribute that overwrote one would change or break the block: `<callout type="warning">`
 * would be lost at the next save.
 */
const alwaysReserved = [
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

const isReserved = (name: string, { reserved = [] }: AttributeNames) =>
  alwaysReserved.includes(name) || reserved.includes(name)

/** Returns the properties for some attributes. Those with a reserved name are kept as they are for the next save. */
export function attributesToProperties(
  attributes: Attributes,
  names: AttributeNames,
): Record<string, unknown> {
  const { kept, free = [] } = Object.groupBy(Object.entries(attributes), ([name]) =>
    isReserved(name, names) ? 'kept' : 'free',
  )
  return {
    ...Object.fromEntries(
      free.map(([name, value]) => [name, names.json?.includes(name) ? parseJson(value) : value]),
    ),
    ...(kept && { keptAttributes: Object.fromEntries(kept) }),
  }
}

export const propertiesToAttributes = (
  element: TElement,
  names: AttributeNames,
): Record<string, unknown> => ({
  ...Object.fromEntries(Object.entries(element).filter(([name]) => !isReserved(name, names))),
  ...keptAttributesOf(element),
})

export const keptAttributesOf = ({ keptAttributes }: TElement): object =>
  typeof keptAttributes === 'object' && keptAttributes !== null ? keptAttributes : {}

function parseJson(value: string): unknown {
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}
