import {
  BaseFootnoteDefinitionPlugin,
  BaseFootnoteInputPlugin,
  BaseFootnoteReferencePlugin,
} from '@platejs/footnote'
import { toPlatePlugin } from 'platejs/react'
import { FootnoteDefinitionElement } from '../../editor-elements/footnotes/FootnoteDefinitionElement.tsx'
import { FootnoteInputElement } from '../../editor-elements/footnotes/FootnoteInputElement.tsx'
import { FootnoteReferenceElement } from '../../editor-elements/footnotes/FootnoteReferenceElement.tsx'
import { openOnTrigger } from '../combobox/openOnTrigger.ts'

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
