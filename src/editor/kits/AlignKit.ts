import { TextAlignPlugin } from '@platejs/basic-styles/react'
import { headings } from './IndentKit.ts'

export const AlignKit = [
  TextAlignPlugin.configure({
    inject: {
      nodeProps: {
        defaultNodeValue: 'start',
        nodeKey: 'align',
        styleKey: 'textAlign',
        validNodeValues: ['start', 'left', 'center', 'right', 'end', 'justify'],
      },
      targetPlugins: [...headings, 'p', 'img', 'media_embed'],
    },
  }),
]
