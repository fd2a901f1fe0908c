import { getPluginByType, type RenderLeafProps, type RenderTextProps, type TText } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { Children, createElement, type ReactNode } from 'react'
import { NODE_TO_INDEX } from 'slate-dom'
import { textStyle } from '../../ui/textStyle.ts'
import type { EditorText } from '../document/document.ts'
import { hasAndroidKeyboard } from './androidInput.ts'

/**
 * Renders a text node. One with a single leaf is its own leaf: browsers walk through all elements before the caret at
 * each key, and one more span per text costs a millisecond in a long note.
 */
export const renderText = ({ attributes, children, text }: RenderTextProps) => (
  <span {...attributes} data-slate-leaf={Children.count(children) === 1 || undefined}>
    {hasAndroidKeyboard && isBehindOther(text) && edge}
    {children}
  </span>
)

/** Next to a tag, or to a word with a comment, Android would compose a letter in the wrong node, and repeat it. */
const isBehindOther = (text: TText) => (NODE_TO_INDEX.get(text) ?? 0) > 0

/** Renders a leaf with the tag or component that the plugin of each mark names, and with its colours and font. */
export const renderLeaf =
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

const isPlain = (leaf: object) => Object.keys(leaf).length === 1

/**
 * Gives the caret a position inside and one outside of each end of inline code. To the browser both are the same, and
 * text typed behind code would become code.
 */
const withEdges = (marked: ReactNode) => (
  <>
    {edge}
    {marked}
    {edge}
  </>
)

/** A non-breaking space without a size: lines may wrap around anything else. */
export const edge = (
  <span contentEditable={false} className="mark-edge">
    {'\u00A0'}
  </span>
)
