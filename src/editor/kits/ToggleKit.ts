import { createPlatePlugin } from 'platejs/react'
import { IndentKit } from './IndentKit.ts'

/** The line of a toggle is written like a heading, and shown with the blocks that belong to it. */
export const ToggleKit = [
  ...IndentKit,
  createPlatePlugin({
    key: 'toggle',
    node: { isElement: true },
    rules: { break: { splitReset: true }, delete: { start: 'reset' } },
  }),
]
