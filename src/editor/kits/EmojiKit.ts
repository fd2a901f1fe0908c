import { createPlatePlugin } from 'platejs/react'
import { openOnTrigger } from '../combobox/openOnTrigger.ts'
import { EmojiInputElement } from '../elements/emoji/EmojiInputElement.tsx'

export const EmojiKit = [
  createPlatePlugin({ key: 'emoji', editOnly: true }).overrideEditor(({ editor, tf: { insertText } }) => ({
    transforms: {
      insertText: openOnTrigger(editor, insertText, { character: ':', after: /^\s?$/, input: 'emoji_input' }),
    },
  })),
  createPlatePlugin({
    key: 'emoji_input',
    editOnly: true,
    node: { isElement: true, isInline: true, isVoid: true, component: EmojiInputElement },
  }),
]
