import { useEffect, useEffectEvent, useState } from 'react'
import { createUnloadSwitch } from '../platform/askBeforeUnload.ts'
import { whenNobodyWrites } from '../platform/isWriting.ts'
import { translations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import { preloadDialog } from '../ui/overlays/dialogs/DialogRenderer.tsx'

interface QuestionAtEnd {
  isUnsaved: boolean
  /** A translation key. */
  question: string
  /** Resolves to whether it succeeded. After a failure, the question returns. */
  save: () => Promise<boolean>
  /** Asked after a failure: people may have opened the form again, and have changed or saved them there. */
  isStillUnsaved?: () => Promise<boolean>
  /** Called if they are not wanted any more. */
  discard?: () => void
}

/**
 * When a form unmounts with unsaved changes, asks whether to save them. The browser asks before it closes the page. Once the
 * session has ended, nothing asks: every attempt to save would be refused.
 */
export function useQuestionAtEnd({
  isUnsaved,
  question,
  save,
  isStillUnsaved = async () => true,
  discard,
}: QuestionAtEnd) {
  const ask = useEffectEvent(async (session: { hasEnded: boolean }) => {
    if (!isUnsaved || session.hasEnded) return
    // What opens in the form's place would hide an earlier dialog from screen readers.
    await whenOverlaysIdle()
    const { t } = translations
    const texts = {
      title: t('unsaved-link-changes'),
      content: t(question),
      action: t('save-changes'),
      refusal: t('discard'),
    }
    while (!session.hasEnded) {
      const isWanted = await askToConfirm({ ...texts, variant: 'primary' })
      // Its end closes the question, which is no answer.
      if (session.hasEnded) return
      if (!isWanted) return discard?.()
      if (await save()) return
      // By now people may write elsewhere, and the next blank would press "Discard".
      await whenNobodyWrites()
      if (!(await isStillUnsaved())) return
    }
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
