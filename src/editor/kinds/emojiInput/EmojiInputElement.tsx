import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { allEmoji } from '../../../ui/emojiData.ts'
import { findEmoji } from '../../../ui/findEmoji.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { InlineCombobox } from '../../writing/combobox/InlineCombobox.tsx'
import {
  InlineComboboxContent,
  InlineComboboxEmpty,
  InlineComboboxItem,
} from '../../writing/combobox/InlineComboboxContent.tsx'
import { InlineComboboxInput } from '../../writing/combobox/InlineComboboxInput.tsx'

const searchDelay = 100

/** The combobox that ":" opens, which searches emoji by name. */
export function EmojiInputElement({ editor, attributes, element, children }: ElementProps) {
  const { t } = useTranslation()
  const emoji = useAllEmoji()
  const [typed, setTyped] = useState('')
  const [search, setSearch] = useState('')
  useEffect(() => {
    const timer = window.setTimeout(() => setSearch(typed), searchDelay)
    return () => window.clearTimeout(timer)
  }, [typed])
  const found = useMemo(() => {
    const name = search.replace(/:$/, '').trim()
    return emoji && name ? findEmoji(emoji, name) : []
  }, [emoji, search])

  /** Presses a key again that came before the emoji had loaded. */
  const pressAgain = useRef<() => void>(undefined)
  useEffect(() => {
    // After this commit: the editor can't render during it.
    if (emoji) queueMicrotask(() => pressAgain.current?.())
  }, [emoji])

  const handleKeyDown = (event: KeyboardEvent) => {
    const { key, shiftKey, currentTarget, isTrusted } = event
    // Writing goes on, and the next letter belongs behind that key.
    if (isTrusted) pressAgain.current?.()
    if (key !== 'Enter' && key !== 'Tab') return
    if (!emoji && typed && isTrusted) {
      event.preventDefault()
      pressAgain.current = () => {
        pressAgain.current = undefined
        const options = { key, shiftKey, bubbles: true, cancelable: true }
        currentTarget.dispatchEvent(new window.KeyboardEvent('keydown', options))
      }
      return
    }
    // They must not choose from the results of an earlier search.
    flushSync(() => setSearch(typed))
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
          accepts={(value) => mayNameEmoji(value, emoji)}
          onKeyDown={handleKeyDown}
        />
        <InlineComboboxContent>
          {found.map(({ id, name, native }) => (
            // The search in the key remounts the items, which makes the best match the active one.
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
 * Whether the text after a ":" can still be the name of an emoji. After ":) " or "Note : " the sentence goes on, and Enter
 * must not replace it.
 */
const mayNameEmoji = (typed: string, emoji: readonly { name: string }[] = []): boolean =>
  shortcode.test(typed) || emoji.some(({ name }) => name.toLowerCase().startsWith(typed.toLowerCase()))

let loaded: typeof allEmoji | undefined

/** Undefined until the emoji data is loaded, on first use because of its size, and empty if it can't be. */
function useAllEmoji() {
  const [emoji, setEmoji] = useState(loaded)
  useEffect(() => {
    import('../../../ui/emojiData.ts').then(
      (data) => {
        loaded = data.allEmoji
        setEmoji(loaded)
      },
      (error) => {
        console.error('No emoji can be offered:', error)
        setEmoji([])
      },
    )
  }, [])
  return emoji
}
