import {
  BaseFootnoteDefinitionPlugin,
  BaseFootnoteInputPlugin,
  BaseFootnoteReferencePlugin,
} from '@platejs/footnote'
import { toPlatePlugin } from 'platejs/react'
import { openOnTrigger } from '../combobox/openOnTrigger.ts'
import { FootnoteDefinitionElement } from '../elements/footnotes/FootnoteDefinitionElement.tsx'
import { FootnoteInputElement } from '../elements/footnotes/FootnoteInputElement.tsx'
import { FootnoteReferenceElement } from '../elements/footnotes/FootnoteReferenceElement.tsx'

/** Footnotes as the editor shows them. */
export const FootnoteKit = [
  toPlatePlugin(BaseFootnoteReferencePlugin)
    .overrideEditor(({ editor, tf: { insertText } }) => ({
      transforms: {
        insertText: openOnTrigger(editor, insertText, {
          character: '^',
          after: /^\[$/,
          input: 'footnoteInput',
        }),
      },
    }))
    .withComponent(FootnoteReferenceElement),
  toPlatePlugin(BaseFootnoteInputPlugin).withComponent(FootnoteInputElement),
  toPlatePlugin(BaseFootnoteDefinitionPlugin).withComponent(FootnoteDefinitionElement),
]
