import { BaseFootnoteReferencePlugin } from '@platejs/footnote'
import type { SlateEditor } from 'platejs'
import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { InlineCombobox } from '../../combobox/InlineCombobox.tsx'
import { InlineComboboxContent } from '../../combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../combobox/InlineComboboxInput.tsx'
import { InlineComboboxItem } from '../../combobox/InlineComboboxItem.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'

/** Names the footnote that a "[^" begins: one of the note, the next number, or whatever is typed. */
export function FootnoteInputElement({ editor, attributes, element, children }: ElementProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const { footnote } = editor.getApi(BaseFootnoteReferencePlugin)
  const [{ next, known }] = useState(() => ({ next: footnote.nextId(), known: footnote.identifiers() }))
  const identifiers = [...new Set([typed.trim() || next, ...known])]
  return (
    <span {...attributes}>
      <InlineCombobox editor={editor} element={element} trigger="^" value={typed} setValue={setTyped}>
        <InlineComboboxInput aria-label={t('footnote')} chooseAt="]" />
        <InlineComboboxContent>
          {identifiers.map((identifier) => (
            <InlineComboboxItem
              key={identifier}
              value={identifier}
              onClick={() => insertFootnoteReference(editor, identifier)}
            >
              {t('footnote')} {identifier}
            </InlineComboboxItem>
          ))}
        </InlineComboboxContent>
      </InlineCombobox>
      {children}
    </span>
  )
}

/** Puts a footnote at the caret, in place of the bracket that called for it. A new one gets its text at the end. */
function insertFootnoteReference(editor: SlateEditor, identifier: string) {
  editor.tf.deleteBackward('character')
  editor.tf.insertNodes({ type: 'footnoteReference', identifier, children: [{ text: '' }] })
  editor.tf.move({ unit: 'offset' })
  editor.getTransforms(BaseFootnoteReferencePlugin).footnote.createDefinition({ identifier, focus: false })
}
