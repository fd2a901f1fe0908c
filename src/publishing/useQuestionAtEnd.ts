import { useEffect, useEffectEvent, useState } from 'react'
import { createUnloadSwitch } from '../platform/askBeforeUnload.ts'
import { translations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import { preloadDialog } from '../ui/overlays/dialogs/DialogRenderer.tsx'

interface QuestionAtEnd {
  isUnsaved: boolean
  /** A translation key. */
  question: string
  /** Reports failures itself. */
  save: () => Promise<unknown>
  /** Called if they are not wanted any more. */
  discard?: () => void
}

/**
 * When a form unmounts with unsaved changes, asks whether to save them. The browser asks before it closes the page. Once the
 * session has ended, nothing asks: every attempt to save would be refused.
 */
export function useQuestionAtEnd({ isUnsaved, question, save, discard }: QuestionAtEnd) {
  const ask = useEffectEvent(async (session: { hasEnded: boolean }) => {
    if (!isUnsaved) return
    // What opens in the form's place would hide an earlier dialog from screen readers.
    await whenOverlaysIdle()
    if (session.hasEnded) return
    const { t } = translations
    const isWanted = await askToConfirm({
      title: t('unsaved-link-changes'),
      content: t(question),
      action: t('save-changes'),
      refusal: t('discard'),
      variant: 'primary',
    })
    // The end of the session closes the question, which is no answer.
    if (session.hasEnded) return
    if (isWanted) await save()
    else discard?.()
  })
  const [askBeforeUnload] = useState(createUnloadSwitch)
  useEffect(() => {
    preloadDialog()
    const session = { hasEnded: false }
    const onSignOut = () => {
      session.hasEnded = true
      askBeforeUnload(false)
    }
    event.on('user:signout', onSignOut)
    return () => void ask(session).finally(() => event.off('user:signout', onSignOut))
  }, [askBeforeUnload])

  useEffect(() => {
    askBeforeUnload(isUnsaved)
    return () => askBeforeUnload(false)
  }, [isUnsaved, askBeforeUnload])
}
