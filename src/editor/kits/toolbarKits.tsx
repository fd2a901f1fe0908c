import { createPlatePlugin } from 'platejs/react'
import { FixedToolbar } from '../toolbar/FixedToolbar.tsx'
import { notifyToolbars } from '../toolbar/selectionState.ts'

/** The formatting bar. It takes no props, so that it does not render again at every key. */
export const FixedToolbarKit = [
  createPlatePlugin({
    key: 'fixed-toolbar',
    render: { beforeEditable: () => <FixedToolbar /> },
    handlers: { onChange: ({ editor }) => notifyToolbars(editor) },
  }),
]
