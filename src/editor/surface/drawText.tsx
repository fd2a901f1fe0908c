import { getPluginByType, type RenderLeafProps, type RenderTextProps } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { Children, createElement } from 'react'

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

/** Draws text by the tag or component that the plugin of each of its marks names. */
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
      }
    }
    return leafPosition ? <span {...attributes}>{marked}</span> : marked
  }
