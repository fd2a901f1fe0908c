import { createPlatePlugin } from 'platejs/react'
import { leaveVoidBlock } from '../leaveVoidBlock.ts'
import { updateSelectedVoids } from '../surface/selectedVoids.ts'

export const SelectedVoidsKit = [
  createPlatePlugin({
    key: 'selectedVoids',
    handlers: { onChange: ({ editor }) => updateSelectedVoids(editor) },
  }).overrideEditor(({ editor, tf: { insertText, insertFragment } }) => ({
    transforms: {
      insertText: (text, options) => {
        if (!options?.at) leaveVoidBlock(editor)
        insertText(text, options)
      },
      insertFragment: (fragment, options) => {
        if (!options?.at) leaveVoidBlock(editor)
        insertFragment(fragment, options)
      },
    },
  })),
]
