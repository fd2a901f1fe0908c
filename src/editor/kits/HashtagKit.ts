import { createPlatePlugin } from 'platejs/react'
import { openOnTrigger } from '../combobox/openOnTrigger.ts'
import { HashtagElement } from '../elements/tags/HashtagElement.tsx'
import { HashtagInputElement } from '../elements/tags/HashtagInputElement.tsx'
import { objectCharacter } from '../rules/textBeforeCaret.ts'

const inlineVoid = { isElement: true, isInline: true, isVoid: true }

export const HashtagKit = [
  createPlatePlugin({
    key: 'mention',
    node: { ...inlineVoid, isMarkableVoid: true, component: HashtagElement },
  }).overrideEditor(({ editor, tf: { insertText } }) => ({
    transforms: {
      insertText: openOnTrigger(editor, insertText, {
        character: '#',
        after: new RegExp(`^[\\s"'${objectCharacter}]?$`),
        input: 'mention_input',
      }),
    },
  })),
  createPlatePlugin({
    key: 'mention_input',
    editOnly: true,
    node: { ...inlineVoid, component: HashtagInputElement },
  }),
]
