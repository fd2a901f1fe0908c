import {
  type Descendant,
  ElementApi,
  NodeApi,
  type NodeEntry,
  type SlateEditor,
  type TElement,
} from 'platejs'

/** Finds a block wherever edits have moved it. Most are at the top level, where nothing else is looked at. */
export function findBlock(editor: SlateEditor, id: unknown): NodeEntry<TElement> | undefined {
  const index = editor.children.findIndex((block) => block.id === id)
  const block = editor.children[index]
  if (block) return [block, [index]]
  for (const [node, path] of NodeApi.elements(editor)) {
    if (ElementApi.isElement(node) && node.id === id) return [node, path]
  }
  return undefined
}

/** A block as a command has read it, or nothing if somebody has written in it since: the answer would replace their words. */
export function findUnchanged(editor: SlateEditor, read: Descendant): NodeEntry<TElement> | undefined {
  const found = findBlock(editor, read.id)
  return found && NodeApi.string(found[0]) === NodeApi.string(read) ? found : undefined
}
