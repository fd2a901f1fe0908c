import type { TElement } from 'platejs'
import { type KeyboardEvent, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { firstMatches } from '../../../ui/controls/fields/firstMatches.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusNow, renderNow } from '../../surface/renderNow.tsx'
import { InlineCombobox } from '../../writing/combobox/InlineCombobox.tsx'
import {
  InlineComboboxContent,
  InlineComboboxEmpty,
  InlineComboboxItem,
} from '../../writing/combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../writing/combobox/InlineComboboxInput.tsx'
import { cancelInput, removeInput } from '../../writing/combobox/inputElement.ts'
import { matchesWords } from '../../writing/combobox/matchesWords.ts'
import { headingLevel, headingLevelWithSpace } from './headingLevel.ts'
import { splitTag, splitTypedTag } from './splitTypedTag.ts'
import { getTagSuggestions, insertTag } from './tagSuggestions.ts'

/**
 * The combobox that "#" opens, which finds or creates a tag. A space right after a "#" at the beginning of a line makes a
 * heading, and a second word goes on in the text.
 */
export function HashtagInputElement({ editor, attributes, element, children }: ElementProps<TElement>) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')

  const makeHeading = (level: number) => {
    cancelInput(editor, element, '#'.repeat(level), 'escape')
    editor.tf.insertText(' ')
    renderNow(editor)
  }

  /** An unclosed bracket is no part of the tag, and would leave it when the note is opened again. */
  const createTag = () => {
    const { tag, rest } = splitTag(typed)
    if (tag) insertTag(editor, { key: tag, text: tag })
    if (rest) editor.tf.insertText(tag ? rest : `#${rest}`)
  }

  const complete = (value: string): boolean => {
    const level = headingLevelWithSpace(value)
    const { tag, rest } = splitTypedTag(value)
    if (level) makeHeading(level)
    else if (!rest) return false
    else if (!tag) cancelInput(editor, element, `#${rest}`, 'escape')
    else {
      removeInput(editor, element)
      insertTag(editor, { key: tag, text: tag })
      editor.tf.insertText(rest)
      focusNow(editor)
    }
    return true
  }
  const handleKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    const level = event.key === ' ' ? headingLevel(event.currentTarget.value) : undefined
    if (!level) return
    event.preventDefault()
    makeHeading(level)
  }

  const tags = getTagSuggestions()
  const isKnown = tags.some(({ text }) => text === typed)
  const otherTags = firstMatches(tags, typed, ({ text }) => text, matchesWords).filter(
    ({ text }) => text !== typed,
  )

  return (
    <span {...attributes}>
      <InlineCombobox
        editor={editor}
        element={element}
        trigger="#"
        value={typed}
        setValue={setTyped}
        filter={false}
      >
        <InlineComboboxInput
          className="quenzo-tag"
          aria-label={t('tag')}
          complete={complete}
          endsLine={isFinished}
          onKeyDown={handleKeyDown}
        />
        <InlineComboboxContent>
          {typed.trim() && (
            <InlineComboboxItem value={typed} onClick={createTag}>
              {isKnown ? <bdi>#{typed}</bdi> : t('create-tag', { tag: typed })}
            </InlineComboboxItem>
          )}
          {otherTags.map((tag) => (
            <InlineComboboxItem key={tag.key} value={tag.text} onClick={() => insertTag(editor, tag)}>
              <bdi>#{tag.text}</bdi>
            </InlineComboboxItem>
          ))}
          <InlineComboboxEmpty>{t('type-to-create-tag')}</InlineComboboxEmpty>
        </InlineComboboxContent>
      </InlineCombobox>
      {children}
    </span>
  )
}

/** Behind a blank, people go on with the text. */
const isFinished = (typed: string) => /\S\s$/.test(typed)
