import { observer } from 'mobx-react-lite'
import type { ClipboardEvent, CSSProperties, KeyboardEvent, RefObject } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useComposer } from './ComposerContext.ts'
import { clipboardImageFiles } from './chatImages.ts'
import { useKeptCaret } from './useKeptCaret.ts'

interface ComposerInputProps {
  ref: RefObject<HTMLTextAreaElement | null>
  layout: 'card' | 'inline' | 'compact' | 'phone' | 'floating'
  onFiles: (files: readonly File[]) => void
}

/** Enough characters to fill the field. It grows with an invisible copy of its text, as not all browsers can size it. */
const enoughToGrow = 4000

const mostRows = { card: 40, inline: 40, compact: 6, phone: 4, floating: 4 }

export const ComposerInput = observer(function ComposerInput({ ref, layout, onFiles }: ComposerInputProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { submit, attachable } = useComposer()
  const caret = useKeptCaret(ref, store)
  const isNarrow = layout === 'phone' || layout === 'floating'
  const label = t(isNarrow ? 'message' : 'search-quenzo-content-or-help-create')
  const lacksWords = !store.hasContent && (store.selectedAiTool || store.referencesNotes.length > 0)
  const placeholder = lacksWords ? t('add-words-to-send') : label
  const rows: CSSProperties & Record<`--${string}`, number> = { '--max-rows': mostRows[layout] }

  function onKeyDown(event: KeyboardEvent) {
    // Enter also confirms the text of an input method.
    if (event.key !== 'Enter' || event.shiftKey || isForInputMethod(event.nativeEvent)) return
    event.preventDefault()
    submit()
  }
  function onPaste(event: ClipboardEvent) {
    const images = attachable ? clipboardImageFiles(event.clipboardData) : []
    if (images.length === 0) return
    event.preventDefault()
    onFiles(images)
  }
  return (
    <div
      className="ai-composer-text"
      style={rows}
      data-text={(store.input || placeholder).slice(0, enoughToGrow)}
    >
      <textarea
        ref={ref}
        rows={1}
        aria-label={label}
        placeholder={placeholder}
        value={store.input}
        onChange={({ target }) => {
          store.input = target.value
        }}
        onKeyDown={onKeyDown}
        onPaste={onPaste}
        {...caret}
      />
    </div>
  )
})
