import './footnotes.css'
import { BaseFootnoteReferencePlugin, getFootnoteDefinition } from '@platejs/footnote'
import type { NodeEntry, Point, SlateEditor } from 'platejs'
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

/** Its number leads to the footnote, which may be pages below. */
export function FootnoteReferenceElement({
  editor,
  attributes,
  element: { identifier },
  children,
}: ElementProps<FootnoteReference>) {
  const { t } = useTranslation()
  const showFootnote = () => {
    parseWholeNote(editor)
    const footnote = getFootnoteDefinition(editor, { identifier })
    if (footnote) goTo(editor, footnote, editor.api.end(footnote[1]))
  }
  return (
    <sup {...attributes} contentEditable={false}>
      <FootnoteNumber
        identifier={identifier}
        label={`${t('footnote')} ${identifier}`}
        onPress={showFootnote}
      />
      {children}
    </sup>
  )
}

/** Its number leads back to the sentence. */
export function FootnoteDefinitionElement({
  editor,
  attributes,
  element: { identifier },
  children,
}: ElementProps<FootnoteDefinition>) {
  const { t } = useTranslation()
  const returnToText = () => {
    parseWholeNote(editor)
    // The framework's list lacks those that came with a pasted paragraph.
    const reference = editor.api.node<FootnoteReference>({
      at: [],
      match: { type: 'footnoteReference', identifier },
    })
    if (reference) goTo(editor, reference, editor.api.after(reference[1]))
  }
  return (
    <div {...attributes} className="footnote-definition">
      <span contentEditable={false}>
        <FootnoteNumber identifier={identifier} label={t('back-to-text')} onPress={returnToText} />
      </span>
      <div>{children}</div>
    </div>
  )
}

interface FootnoteNumberProps {
  identifier: string
  label: string
  onPress: () => void
}

const FootnoteNumber = ({ identifier, label, onPress }: FootnoteNumberProps) => (
  <button
    type="button"
    className="footnote"
    title={label}
    aria-label={label}
    onMouseDown={(event) => event.preventDefault()}
    onClick={(event) => {
      // The editor would put the caret beside the number.
      event.stopPropagation()
      onPress()
    }}
  >
    {identifier}
  </button>
)

function goTo(editor: SlateEditor, [element, path]: NodeEntry, caret: Point | undefined) {
  unfold(editor, path)
  // Who only reads keeps the selected words, and on a phone the room for the keyboard.
  if (caret && editor.api.isFocused()) {
    editor.tf.select(caret)
    showSelection(editor)
  }
  keepInView(() => editor.api.toDOMNode(element), 'center')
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
