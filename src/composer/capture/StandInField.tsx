import './capture.css'
import '../composer.css'
import { observer } from 'mobx-react-lite'
import { type ComponentProps, type RefObject, type SyntheticEvent, useLayoutEffect } from 'react'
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
          value={newNoteDraft.read()}
          onChange={({ target }) => newNoteDraft.saveTyped(target.value)}
          onSelect={newNoteDraft.readSuggested() ? keepCaretAtEnd : undefined}
        />
      </div>
      <div className="composer-bar" />
    </label>
  )
})

/** Only behind open suggestions, words can be added before the editor is there. */
function keepCaretAtEnd({ currentTarget: field }: SyntheticEvent<HTMLTextAreaElement>) {
  const { selectionStart, selectionEnd, value } = field
  const isCaret = selectionStart === selectionEnd
  if (isCaret && selectionEnd < value.length) field.setSelectionRange(value.length, value.length)
}
