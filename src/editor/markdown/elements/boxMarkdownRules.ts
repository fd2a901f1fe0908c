import {
  elementAround,
  emptyText,
  type MarkdownRule,
  type MarkdownRules,
  voidElement,
} from './MarkdownRule.ts'
import { type PropertyNames, readProperties, writeProperties } from './properties.ts'

const boxRule = (type: 'callout' | 'column_group' | 'column', names: PropertyNames = {}): MarkdownRule => ({
  read: (attributes, children) => ({ type, ...readProperties(attributes, names), children: children() }),
  write: (element, children) => elementAround(type, writeProperties(element, names), children()),
})

const drawingNames = { own: ['id'], json: ['data', 'width'] }

/** The elements that hold blocks or stand for a part of the note itself. */
export const boxMarkdownRules = (): MarkdownRules => ({
  callout: boxRule('callout'),
  column_group: boxRule('column_group', { own: ['id'] }),
  column: boxRule('column', { own: ['id'] }),
  toc: {
    read: () => ({ type: 'toc', children: emptyText() }),
    write: () => voidElement('toc'),
  },
  excalidraw: {
    read: (attributes) => ({
      type: 'excalidraw',
      ...readProperties(attributes, drawingNames),
      children: emptyText(),
    }),
    write: (element) => voidElement('excalidraw', writeProperties(element, drawingNames)),
  },
})
