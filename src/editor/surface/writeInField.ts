import { PathApi, type SlateEditor, type TElement } from 'platejs'

/** Stores what somebody writes in the field of an element. Its letters are one step of undo, as they are in the text. */
export function writeInField(editor: SlateEditor, element: TElement, properties: Partial<TElement>) {
  const path = editor.api.findPath(element)
  const last = editor.history.undos.at(-1)?.operations.at(-1)
  const isGoingOn =
    path !== undefined &&
    last?.type === 'set_node' &&
    PathApi.equals(last.path, path) &&
    Object.keys(properties).every((key) => key in last.newProperties)
  const write = () => editor.tf.setNodes(properties, { at: element })
  if (isGoingOn) editor.tf.withMerging(write)
  else write()
}
