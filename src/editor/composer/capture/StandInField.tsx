import { observer } from 'mobx-react-lite'
import type { Ref } from 'react'
import { useTranslation } from 'react-i18next'
import { QuenzoStore } from '../../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../startup/stores/RootStore.ts'

/** Shows the draft, and goes on with it. */
export const StandInField = observer(function StandInField({ ref }: { ref: Ref<HTMLTextAreaElement> }) {
  const { t } = useTranslation()
  const notes = RootStore.Get(QuenzoStore)
  return (
    <div className="composer">
      <div className="composer-text">
        <textarea
          ref={ref}
          className="stand-in-field"
          aria-label={t('write-your-thoughts')}
          placeholder={t('write-your-thoughts')}
          value={notes.createContentStorage.value.content || notes.noteContent}
          onChange={({ target }) => {
            notes.noteContent = target.value
            notes.createContentStorage.save({ content: target.value })
          }}
        />
      </div>
      <div className="composer-bar" />
    </div>
  )
})
