export const childrenOf = (element: Element | undefined, name: string) =>
  [...(element?.children ?? [])].filter(({ tagName }) => tagName === name)

/** The value of a property, which is an element of its own in these files. */
export const propertyOf = (element: Element | undefined, name: string) =>
  childrenOf(element, name)[0]?.getAttribute('w:val') ?? undefined
