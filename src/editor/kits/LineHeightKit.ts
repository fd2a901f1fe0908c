import { LineHeightPlugin } from '@platejs/basic-styles/react'
import { headings } from './IndentKit.ts'

export const LineHeightKit = [
  LineHeightPlugin.configure({
    inject: {
      nodeProps: { defaultNodeValue: 1.5, validNodeValues: [1, 1.2, 1.5, 2, 3] },
      targetPlugins: [...headings, 'p'],
    },
  }),
]
