import { observer } from 'mobx-react-lite'
import type { ComponentProps } from 'react'
import { useTranslation } from 'react-i18next'
import { newNoteDraft } from '../drafts/newNoteDraft.ts'

/** Shows the draft of the next note, and goes on with it. */
export const StandInField = observer(function StandInField(props: ComponentProps<'textarea'>) {
  const { t } = useTranslation()
  return (
    <div className="composer">
      <div className="composer-text">
        <textarea
          {...props}
          className="stand-in-field"
          aria-label={t('write-your-thoughts')}
          placeholder={t('write-your-thoughts')}
          value={newNoteDraft.read()}
          onChange={({ target }) => newNoteDraft.keep(target.value)}
        />
      </div>
      <div className="composer-bar" />
    </div>
  )
})
