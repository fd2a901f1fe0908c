import { useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { changeMessageDraft, messageDraft } from '../../stores/unsent/messageDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { focusEnd } from '../../ui/controls/fields/focusEnd.ts'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { writeOn } from '../composer/writeOn.ts'

interface EditMessageDialogProps {
  id: string
  initialContent: string
}

/** What is written stays on the device until it is asked or dismissed. */
export function EditMessageDialog({ id, initialContent }: EditMessageDialogProps) {
  const { t } = useTranslation()
  const draft = `edited question ${id}`
  const [text, setText] = useState(messageDraft(draft).content || initialContent)
  const edited = text.trim()
  const forgetDraft = () => changeMessageDraft(draft, { content: '' })
  return (
    <form
      className="edit-message"
      onSubmit={(event) => {
        event.preventDefault()
        if (!edited) return
        void RootStore.Get(AiStore).editUserMessage(id, edited)
        forgetDraft()
        DialogStore.close()
        writeOn()
      }}
    >
      <p>{t('edit-message-warning')}</p>
      <TextArea
        rows={4}
        maxRows={12}
        ref={focusEnd}
        aria-label={t('edit-message')}
        placeholder={t('enter-your-message')}
        value={text}
        onChange={({ target }) => {
          setText(target.value)
          changeMessageDraft(draft, { content: target.value })
        }}
      />
      <div className="edit-message-buttons">
        <Button
          variant="ghost"
          onClick={() => {
            forgetDraft()
            DialogStore.close()
          }}
        >
          {t('cancel')}
        </Button>
        <Button type="submit" disabled={!edited}>
          {t('confirm')}
        </Button>
      </div>
    </form>
  )
}
