import { type KeyboardEvent, useEffect, useMemo, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { allEmoji } from '../../../ui/emoji/emojiData.ts'
import { findEmoji } from '../../../ui/emoji/findEmoji.ts'
import { InlineCombobox } from '../../combobox/InlineCombobox.tsx'
import { InlineComboboxContent } from '../../combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../combobox/InlineComboboxInput.tsx'
import { InlineComboboxEmpty, InlineComboboxItem } from '../../combobox/InlineComboboxItem.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'

const pause = 100

/** Finds an emoji by the name that is typed behind a ":". */
export function EmojiInputElement({ editor, attributes, element, children }: ElementProps) {
  const { t } = useTranslation()
  const emoji = useAllEmoji()
  const [typed, setTyped] = useState('')
  const [search, setSearch] = useState('')
  useEffect(() => {
    const timer = window.setTimeout(() => setSearch(typed), pause)
    return () => window.clearTimeout(timer)
  }, [typed])
  const found = useMemo(() => {
    const name = search.replace(/:$/, '').trim()
    return emoji && name ? findEmoji(emoji, name) : []
  }, [emoji, search])

  // A quick writer would choose among what an earlier letter has found.
  const catchUp = ({ key }: KeyboardEvent) => {
    if (key === 'Enter') flushSync(() => setSearch(typed))
  }

  return (
    <span {...attributes}>
      <InlineCombobox
        editor={editor}
        element={element}
        trigger=":"
        value={typed}
        setValue={setTyped}
        filter={false}
        hideWhenNoValue
      >
        <InlineComboboxInput
          aria-label={t('search-emoji')}
          canHold={(value) => mayNameEmoji(value, emoji)}
          onKeyDown={catchUp}
        />
        <InlineComboboxContent>
          {found.map(({ id, name, native }) => (
            // Items are new with each search, so that the best of them is the active one.
            <InlineComboboxItem
              key={`${search} ${id}`}
              value={name}
              onClick={() => editor.tf.insertText(native)}
            >
              {native} {name}
            </InlineComboboxItem>
          ))}
          {emoji && search === typed && <InlineComboboxEmpty>{t('no-results')}</InlineComboboxEmpty>}
        </InlineComboboxContent>
      </InlineCombobox>
      {children}
    </span>
  )
}

const shortcode = /^(?:[\p{L}\p{N}_+-]+:?)?$/u

/**
 * Whether what follows a ":" can still be the search for an emoji. After ":) " or "Note : " people go on writing,
 * and Enter must not replace their sentence.
 */
const mayNameEmoji = (typed: string, emoji: readonly { name: string }[] = []): boolean =>
  shortcode.test(typed) || emoji.some(({ name }) => name.toLowerCase().startsWith(typed.toLowerCase()))

let loaded: typeof allEmoji | undefined

/** Nothing until the emoji are there: they are many, and load with the first field for one. */
function useAllEmoji() {
  const [emoji, setEmoji] = useState(loaded)
  useEffect(() => {
    import('../../../ui/emoji/emojiData.ts').then(
      (data) => {
        loaded = data.allEmoji
        setEmoji(loaded)
      },
      (error) => console.error('No emoji can be offered:', error),
    )
  }, [])
  return emoji
}
