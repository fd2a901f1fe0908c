import { useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'

interface EditMessageDialogProps {
  initialContent: string
  onConfirm: (text: string) => void
}

export function EditMessageDialog({ initialContent, onConfirm }: EditMessageDialogProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(initialContent)
  const edited = text.trim()
  return (
    <form
      className="edit-message"
      onSubmit={(event) => {
        event.preventDefault()
        if (!edited) return
        onConfirm(edited)
        DialogStore.close()
      }}
    >
      <p>{t('edit-message-warning')}</p>
      <TextArea
        rows={4}
        maxRows={12}
        autoFocus
        aria-label={t('edit-message')}
        placeholder={t('enter-your-message')}
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <div className="edit-message-buttons">
        <Button variant="ghost" onClick={() => DialogStore.close()}>
          {t('cancel')}
        </Button>
        <Button type="submit" disabled={!edited}>
          {t('confirm')}
        </Button>
      </div>
    </form>
  )
}

/** Asks for the new words of a question, and sends them. */
export const editQuestion = (id: string, content: string) =>
  DialogStore.show({
    size: '2xl',
    title: translations.t('edit-message'),
    content: (
      <EditMessageDialog
        initialContent={content}
        onConfirm={(text) => void RootStore.Get(AiStore).editUserMessage(id, text)}
      />
    ),
  })
