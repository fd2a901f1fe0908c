import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../../ui/controls/panels/Panel.tsx'

interface DeleteCommentDialogProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  onConfirm: () => void
}

/** Asks before a comment is gone for good. */
export function DeleteCommentDialog({ isOpen, onOpenChange, onConfirm }: DeleteCommentDialogProps) {
  const { t } = useTranslation()
  const confirm = () => {
    onConfirm()
    onOpenChange(false)
  }
  return (
    <BackAwareModal isOpen={isOpen} onOpenChange={onOpenChange} size="sm">
      <PanelHeader>{t('delete-comment')}</PanelHeader>
      <PanelBody>{t('cannot-be-undone')}</PanelBody>
      <PanelFooter>
        <Button onClick={() => onOpenChange(false)}>{t('cancel')}</Button>
        <Button variant="danger" onClick={confirm}>
          {t('delete')}
        </Button>
      </PanelFooter>
    </BackAwareModal>
  )
}
