import { createPlatePlugin } from 'platejs/react'
import { selectionState } from '../../surface/selectionState.ts'

/** Whether the form for a new link is open. */
export const NewLinkPlugin = createPlatePlugin({ key: 'newLink', options: { isOpen: false } })

export const LinkShortcut = createPlatePlugin({
  key: 'linkShortcut',
  shortcuts: {
    open: {
      keys: 'mod+k',
      // Without selected text for a new link, the key is left to the form of the one at the caret, and to the global
      // search.
      handler: ({ editor }) => {
        const { isInLink, isInOneBlock, isInCode } = selectionState(editor)
        if (isInLink || isInCode || !isInOneBlock || !editor.api.isExpanded()) return false
        editor.setOption(NewLinkPlugin, 'isOpen', true)
      },
    },
  },
})
