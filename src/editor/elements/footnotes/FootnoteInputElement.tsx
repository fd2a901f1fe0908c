import { BaseFootnoteReferencePlugin } from '@platejs/footnote'
import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { InlineCombobox } from '../../combobox/InlineCombobox.tsx'
import { InlineComboboxContent } from '../../combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../combobox/InlineComboboxInput.tsx'
import { InlineComboboxItem } from '../../combobox/InlineComboboxItem.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'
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
