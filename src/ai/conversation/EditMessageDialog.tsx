import { useState } from 'react'
import { DialogStore } from '../../stores/DialogStore.ts'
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
