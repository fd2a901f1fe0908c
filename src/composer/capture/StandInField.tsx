import './capture.css'
import '../composer.css'
import { observer } from 'mobx-react-lite'
import { type ComponentProps, type RefObject, useLayoutEffect } from 'react'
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
          // Its plain text would accept all open suggestions.
          readOnly={newNoteDraft.readSuggested() !== undefined}
          onChange={({ target }) => newNoteDraft.save(target.value)}
        />
      </div>
      <div className="composer-bar" />
    </label>
  )
})
