import { useEffect, useEffectEvent, useState } from 'react'
import { createUnloadSwitch } from '../platform/askBeforeUnload.ts'
import { translations } from '../texts/translations.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import { preloadDialog } from '../ui/overlays/dialogs/DialogRenderer.tsx'

interface QuestionAtEnd {
  isUnsaved: boolean
  /** A translation key. */
  question: string
  /** Resolves to whether it succeeded. After a failure, the question returns. */
  save: () => Promise<boolean>
}

/** When a form unmounts with unsaved changes, asks whether to save them. The browser asks before it closes the page. */
export function useQuestionAtEnd({ isUnsaved, question, save }: QuestionAtEnd) {
  const ask = useEffectEvent(async () => {
    if (!isUnsaved) return
    // What opens in the form's place would hide an earlier dialog from screen readers.
    await whenOverlaysIdle()
    const { t } = translations
    const texts = {
      title: t('unsaved-link-changes'),
      content: t(question),
      action: t('save-changes'),
      refusal: t('discard'),
    }
    while ((await askToConfirm({ ...texts, variant: 'primary' })) && !(await save()));
  })
  useEffect(() => {
    preloadDialog()
    return () => void ask()
  }, [])

  const [askBeforeUnload] = useState(createUnloadSwitch)
  useEffect(() => {
    askBeforeUnload(isUnsaved)
    return () => askBeforeUnload(false)
  }, [isUnsaved, askBeforeUnload])
}
