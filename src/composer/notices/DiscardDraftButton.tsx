import type { MouseEvent } from 'react'
import { focusLastEditor } from '../../editor/surface/caret/focusLastEditor.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { whenOverlaysIdle } from '../../ui/controls/back/OverlayBackManager.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { discardDraft } from '../drafts/draftsSetAside.ts'

interface DiscardDraftButtonProps {
  id: string
  onDiscarded?: () => void
}

/** Deletes a draft after a question: nothing else has its words. */
export function DiscardDraftButton({ id, onDiscarded }: DiscardDraftButtonProps) {
  const { t } = useTranslation()
  const ask = async ({ currentTarget }: MouseEvent) => {
    const composer = currentTarget.closest('.composer') ?? document
    const question = { title: t('discard-draft'), content: t('discard-draft-question'), action: t('discard') }
    if (!(await askToConfirm(question))) return
    discardDraft(id)
    onDiscarded?.()
    // The dialog would return the focus to this button, which is gone.
    await whenOverlaysIdle()
    focusLastEditor(true, composer)
  }
  return (
    <Button size="sm" variant="ghost" onClick={(event) => void ask(event)}>
      {t('discard')}
    </Button>
  )
}
