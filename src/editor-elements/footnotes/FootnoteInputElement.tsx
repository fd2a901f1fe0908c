import { BaseFootnoteReferencePlugin } from '@platejs/footnote'
import { useState } from 'react'
import { InlineCombobox } from '../../editor/combobox/InlineCombobox.tsx'
import { InlineComboboxContent } from '../../editor/combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../editor/combobox/InlineComboboxInput.tsx'
import { InlineComboboxItem } from '../../editor/combobox/InlineComboboxItem.tsx'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { insertFootnoteReference } from './insertFootnoteReference.ts'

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
