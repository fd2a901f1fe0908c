import { getPluginByType, type RenderLeafProps, type RenderTextProps } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { Children, createElement, type ReactNode } from 'react'
import { textStyle } from '../../ui/textStyle.ts'
import type { EditorText } from '../document.ts'

const isPlain = (leaf: object) => Object.keys(leaf).length === 1

/**
 * A text that nothing divides is its own leaf. Browsers walk through all elements before the caret at each key, and
 * a span around every text of a long note costs them a millisecond.
 */
export const drawText = ({ attributes, children }: RenderTextProps) => (
  <span {...attributes} data-slate-leaf={Children.count(children) === 1 || undefined}>
    {children}
  </span>
)

/** A blank of no size, since lines may break around anything else. */
const edge = (
  <span contentEditable={false} className="mark-edge">
    {'\u00A0'}
  </span>
)

/**
 * Gives the caret one place inside and one outside of each end of code. To the browser both are the same, and
 * whatever is typed behind code would become code.
 */
const withEdges = (marked: ReactNode) => (
  <>
    {edge}
    {marked}
    {edge}
  </>
)

/** Draws text by the tag or component that the plugin of each of its marks names, and in its colours and font. */
export const drawLeaf =
  (editor: PlateEditor) =>
  ({ attributes, children, leaf, leafPosition }: RenderLeafProps) => {
    let marked = children
    if (!isPlain(leaf)) {
      for (const key of Object.keys(leaf)) {
        const plugin = leaf[key] ? getPluginByType(editor, key) : null
        if (!plugin?.node.isLeaf) continue
        const { node: Component, as } = plugin.render
        const tag: string = as ?? 'span'
        marked = Component ? <Component leaf={leaf}>{marked}</Component> : createElement(tag, null, marked)
        if (plugin.rules.selection?.affinity === 'hard') marked = withEdges(marked)
      }
      const text: EditorText = leaf
      const style = textStyle(text)
      if (Object.keys(style).length > 0) marked = <span style={style}>{marked}</span>
    }
    return leafPosition ? <span {...attributes}>{marked}</span> : marked
  }
