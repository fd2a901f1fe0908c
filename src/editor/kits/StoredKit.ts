import { createPlatePlugin } from 'platejs/react'
import { CodeDrawingElement } from '../elements/CodeDrawingElement.tsx'
import { HiddenElement } from '../elements/HiddenElement.tsx'
import { stepOverHidden } from '../stepOverHidden.ts'

const hidden = { isElement: true, isVoid: true, isSelectable: false, component: HiddenElement }

/** What notes hold and nobody writes here: without its plugin it would be lost at the first change beside it. */
export const StoredKit = [
  createPlatePlugin({ key: 'hidden_block', node: hidden }).overrideEditor(
    ({ editor, tf: { deleteBackward, deleteForward } }) => ({
      transforms: {
        deleteBackward: (unit) => {
          stepOverHidden(editor, true)
          deleteBackward(unit)
        },
        deleteForward: (unit) => {
          stepOverHidden(editor, false)
          deleteForward(unit)
        },
      },
    }),
  ),
  createPlatePlugin({ key: 'hidden_inline', node: { ...hidden, isInline: true } }),
  createPlatePlugin({
    key: 'code_drawing',
    node: { isElement: true, isVoid: true, component: CodeDrawingElement },
  }),
  createPlatePlugin({ key: 'excalidraw', node: { isElement: true, isVoid: true } }),
]
