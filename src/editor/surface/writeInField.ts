import { PathApi, type SlateEditor, type TElement } from 'platejs'

/** Milliseconds without a letter. What follows is another thought, or the next word of an input method. */
export const typingPause = 1000
let lastWritten = 0

/** Stores what somebody writes in the field of an element. Undo takes it back up to the last pause, as it does in the text. */
export function writeInField(editor: SlateEditor, element: TElement, properties: Partial<TElement>) {
  const path = editor.api.findPath(element)
  const last = editor.history.undos.at(-1)?.operations.at(-1)
  const isAfterPause = performance.now() - lastWritten > typingPause
  lastWritten = performance.now()
  const isGoingOn =
    !isAfterPause &&
    path !== undefined &&
    last?.type === 'set_node' &&
    PathApi.equals(last.path, path) &&
    Object.keys(properties).every((key) => key in last.newProperties)
  const write = () => editor.tf.setNodes(properties, { at: element })
  if (isGoingOn) editor.tf.withMerging(write)
  else write()
}
