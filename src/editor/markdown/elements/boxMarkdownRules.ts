import { elementAround, emptyText, type MarkdownRules, readProperties, voidElement } from './MarkdownRule.ts'

/** The elements that hold blocks or stand for a part of the note itself. */
export const boxMarkdownRules = (): MarkdownRules => ({
  callout: {
    read: (attributes, children) => ({ type: 'callout', ...attributes, children: children() }),
    write: ({ children: _, type, ...properties }, children) => elementAround(type, properties, children()),
  },
  column_group: {
    read: (attributes, children) => ({ type: 'column_group', ...attributes, children: children() }),
    write: ({ children: _, id, type, ...properties }, children) =>
      elementAround(type, properties, children()),
  },
  column: {
    read: (attributes, children) => ({ type: 'column', ...attributes, children: children() }),
    write: ({ children: _, id, type, ...properties }, children) =>
      elementAround(type, properties, children()),
  },
  toc: {
    read: () => ({ type: 'toc', children: emptyText() }),
    write: () => voidElement('toc'),
  },
  excalidraw: {
    read: (attributes) => ({
      type: 'excalidraw',
      ...readProperties(attributes, 'data'),
      children: emptyText(),
    }),
    write: ({ children, id, type, ...properties }) => voidElement(type, properties),
  },
})
