import { createPlatePlugin } from 'platejs/react'
import { updateSelectedVoids } from '../surface/selectedVoids.ts'

export const SelectedVoidsKit = [
  createPlatePlugin({
    key: 'selectedVoids',
    handlers: { onChange: ({ editor }) => updateSelectedVoids(editor) },
  }),
]
