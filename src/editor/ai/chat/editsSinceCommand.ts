import type { SlateEditor } from 'platejs'

/** The last step of undo when the last command was sent, and how much it held. Letters may join it later. */
const lastSteps = new WeakMap<SlateEditor, ReturnType<typeof lastStep>>()

const lastStep = ({ history }: SlateEditor) => {
  const step = history.undos.at(-1)
  return { step, size: step?.operations.length }
}

export const rememberEdits = (editor: SlateEditor) => lastSteps.set(editor, lastStep(editor))

/** Whether somebody has changed the note since the last command was sent. */
export function hasEditsSinceCommand(editor: SlateEditor): boolean {
  const [before, now] = [lastSteps.get(editor), lastStep(editor)]
  return before !== undefined && (before.step !== now.step || before.size !== now.size)
}
