import './footnotes.css'
import { BaseFootnoteReferencePlugin, getFootnoteReferences } from '@platejs/footnote'
import type { SlateEditor } from 'platejs'
import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { FootnoteDefinition, FootnoteReference } from '../../document/document.ts'
import { unfold } from '../../document/toggles.ts'
import { showSelection } from '../../surface/caret/syncSelection.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { keepInView } from '../../surface/keepInView.ts'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { InlineCombobox } from '../../writing/combobox/InlineCombobox.tsx'
import { InlineComboboxContent, InlineComboboxItem } from '../../writing/combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../writing/combobox/InlineComboboxInput.tsx'
import { joinFootnotes } from '../../writing/inline/joinFootnotes.ts'

export const FootnoteReferenceElement = ({
  attributes,
  element,
  children,
}: ElementProps<FootnoteReference>) => (
  <sup {...attributes} contentEditable={false} className="footnote">
    {element.identifier}
    {children}
  </sup>
)

/** Its number leads back to the sentence: a new footnote takes the caret to the end of the text. */
export function FootnoteDefinitionElement({
  editor,
  attributes,
  element,
  children,
}: ElementProps<FootnoteDefinition>) {
  const { t } = useTranslation()
  return (
    <div {...attributes} className="footnote-definition">
      <span contentEditable={false}>
        <button
          type="button"
          className="footnote"
          title={t('back-to-text')}
          onMouseDown={(event) => event.preventDefault()}
          onClick={(event) => {
            // The editor would put the caret beside the number.
            event.stopPropagation()
            returnToText(editor, element.identifier)
          }}
        >
          {element.identifier}
        </button>
      </span>
      <div>{children}</div>
    </div>
  )
}

function returnToText(editor: SlateEditor, identifier: string) {
  parseWholeNote(editor)
  const [[reference, path] = []] = getFootnoteReferences(editor, { identifier })
  if (!reference || !path) return
  unfold(editor, path)
  const behind = editor.api.after(path)
  // Who only reads keeps the selected words, and on a phone the room for the keyboard.
  if (behind && editor.api.isFocused()) {
    editor.tf.select(behind)
    showSelection(editor)
  }
  keepInView(() => editor.api.toDOMNode(reference), 'center')
}

/** The combobox that "[^" opens. It offers the next number, or what is typed, and the existing footnotes. */
export function FootnoteInputElement({ editor, attributes, element, children }: ElementProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const { footnote } = editor.getApi(BaseFootnoteReferencePlugin)
  const [{ next, known }] = useState(() => ({ next: footnote.nextId(), known: footnote.identifiers() }))
  const name = footnoteName(typed) || next
  return (
    <span {...attributes}>
      <InlineCombobox editor={editor} element={element} trigger="^" value={typed} setValue={setTyped}>
        <InlineComboboxInput aria-label={t('footnote')} chooseAt="]" />
        <InlineComboboxContent>
          {[...new Set([name, ...known])].map((identifier) => (
            <InlineComboboxItem
              key={identifier}
              value={identifier}
              keywords={identifier === name ? [typed] : []}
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

/** A reference whose name holds a blank or a sign of Markdown would be text after the next save. */
const footnoteName = (typed: string) =>
  typed
    .replace(/[^\p{L}\p{M}\p{N}_]+/gu, ' ')
    .trim()
    .replaceAll(' ', '-')

/** Replaces the typed bracket by a reference. A new footnote gets its definition at the end of the note. */
function insertFootnoteReference(editor: SlateEditor, identifier: string) {
  editor.tf.deleteBackward('character')
  editor.tf.insertNodes({ type: 'footnoteReference', identifier, children: [{ text: '' }] })
  editor.tf.move({ unit: 'offset' })
  editor.getTransforms(BaseFootnoteReferencePlugin).footnote.createDefinition({ identifier, focus: false })
  joinFootnotes(editor, identifier)
}
