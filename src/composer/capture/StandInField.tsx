import './capture.css'
import '../composer.css'
import { observer } from 'mobx-react-lite'
import { type ComponentProps, type RefObject, type SyntheticEvent, useLayoutEffect, useState } from 'react'
import { escapeUnfinished } from '../../contracts/notes/escapeFigures.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { newNoteDraft } from '../drafts/newNoteDraft.ts'

interface StandInFieldProps extends ComponentProps<'textarea'> {
  ref: RefObject<HTMLTextAreaElement | null>
  isInDialog?: boolean
  takesFocus: boolean
}

/** Edits the draft of the next note in a textarea that looks like the editor. */
export const StandInField = observer(function StandInField(props: StandInFieldProps) {
  const { isInDialog = false, takesFocus, ref, ...field } = props
  const { t } = useTranslation()
  const [text, type] = useTypedText()
  const isSheet = !useMediaQuery(wideScreen) && isInDialog
  useLayoutEffect(() => {
    const { current } = ref
    if (!takesFocus || !current) return
    current.focus({ preventScroll: true })
    current.setSelectionRange(current.value.length, current.value.length)
  }, [ref, takesFocus])
  return (
    <label
      className="composer"
      data-kind={isSheet ? 'sheet' : isInDialog ? 'dialog' : 'card'}
      data-mobile-editor-sheet-surface={isSheet || undefined}
    >
      {isSheet && <div className="stand-in-handle" />}
      <div className="composer-top" />
      <div className="composer-text">
        <textarea
          {...field}
          ref={ref}
          className="stand-in-field"
          aria-label={t('write-your-thoughts')}
          placeholder={t('write-your-thoughts')}
          value={text}
          onChange={({ target }) => type(target.value)}
          onSelect={newNoteDraft.readSuggested() ? keepCaretAtEnd : undefined}
        />
      </div>
      <div className="composer-bar" />
    </label>
  )
})

/**
 * The field shows letters as they are typed. The draft has them as Markdown, or the editor, which may only open after a reload,
 * would take the signs in "3*9,00 and 2*7,50" for its own.
 */
function useTypedText(): [string, (text: string) => void] {
  const draft = newNoteDraft.read()
  const [typed, setTyped] = useState({ earlier: draft, text: draft, markdown: draft })
  // A note that could not be sent may have come back into the draft.
  const { earlier, text } = typed.markdown === draft ? typed : { earlier: draft, text: draft }
  const type = (value: string) => {
    const isPlain = value.startsWith(earlier) && !newNoteDraft.readSuggested()
    const markdown = isPlain ? earlier + escapeUnfinished(value.slice(earlier.length)) : value
    setTyped({ earlier, text: value, markdown })
    newNoteDraft.saveTyped(markdown)
  }
  return [text, type]
}

/** Only behind open suggestions, words can be added before the editor is there. */
function keepCaretAtEnd({ currentTarget: field }: SyntheticEvent<HTMLTextAreaElement>) {
  const { selectionStart, selectionEnd, value } = field
  const isCaret = selectionStart === selectionEnd
  if (isCaret && selectionEnd < value.length) field.setSelectionRange(value.length, value.length)
}
