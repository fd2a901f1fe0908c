import type { TElement } from 'platejs'
import { type KeyboardEvent, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { cancelInput, removeInput } from '../../combobox/endInput.ts'
import { InlineCombobox } from '../../combobox/InlineCombobox.tsx'
import { InlineComboboxContent } from '../../combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../combobox/InlineComboboxInput.tsx'
import { InlineComboboxEmpty, InlineComboboxItem } from '../../combobox/InlineComboboxItem.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusNow } from '../../surface/showNow.ts'
import { turnIntoHeading } from '../../turnIntoHeading.ts'
import { headingLevel, headingLevelWithBlank } from './headingMark.ts'
import { insertTag } from './insertTag.ts'
import { getTagSuggestions } from './tagSuggestions.ts'

/** Finds or creates a tag while its writer goes on typing. "# " still makes a heading. */
export function HashtagInputElement({ editor, attributes, element, children }: ElementProps<TElement>) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')

  const makeHeading = (level: number) => {
    const path = editor.api.findPath(element)
    if (!path) return
    let isHeading = false
    editor.tf.withoutNormalizing(() => {
      isHeading = turnIntoHeading(editor, path, level)
      if (isHeading) removeInput(editor, element)
    })
    if (isHeading) focusNow(editor)
    else cancelInput(editor, element, `${'#'.repeat(level)} `, 'escape')
  }

  const change = (value: string) => {
    const level = headingLevelWithBlank(value)
    if (level) makeHeading(level)
    else setTyped(value)
  }
  const pressKey = (event: KeyboardEvent<HTMLInputElement>) => {
    const level = event.key === ' ' ? headingLevel(event.currentTarget.value) : undefined
    if (!level) return
    event.preventDefault()
    makeHeading(level)
  }

  return (
    <span {...attributes}>
      <InlineCombobox editor={editor} element={element} trigger="#" value={typed} setValue={change}>
        <InlineComboboxInput className="quenzo-tag" aria-label={t('tag')} onKeyDown={pressKey} />
        <InlineComboboxContent>
          {typed.trim() && (
            <InlineComboboxItem value={typed} onClick={() => insertTag(editor, { key: typed, text: typed })}>
              {t('create-tag', { tag: typed })}
            </InlineComboboxItem>
          )}
          {getTagSuggestions().map((tag) => (
            <InlineComboboxItem key={tag.key} value={tag.text} onClick={() => insertTag(editor, tag)}>
              #{tag.text}
            </InlineComboboxItem>
          ))}
          <InlineComboboxEmpty>{t('type-to-create-tag')}</InlineComboboxEmpty>
        </InlineComboboxContent>
      </InlineCombobox>
      {children}
    </span>
  )
}
