import { ExitBreakPlugin } from 'platejs'
import { toPlatePlugin } from 'platejs/react'

export const ExitBreakKit = [
  toPlatePlugin(ExitBreakPlugin, {
    shortcuts: {
      insert: { keys: 'mod+enter' },
      insertBefore: { keys: 'mod+shift+enter' },
    },
  }),
]
