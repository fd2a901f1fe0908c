import { flushSync } from 'react-dom'
import { translations } from '../../texts/translations.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'

interface PasteTargets {
  /** Inserts the files into the text. */
  embedFiles: (files: File[]) => unknown
  /** Adds the files as attachments. */
  uploadFiles: (files: File[]) => unknown
  /** Returns to the text. */
  focus: () => void
}

/**
 * Asks whether pasted files should be inserted into the text or attached to the note. Who writes on without an answer has them in
 * the text.
 */
export function askPasteTarget(files: File[], targets: PasteTargets) {
  const { t } = translations
  let upload: (() => unknown) | undefined
  const choose = (chosen: () => unknown) => () => {
    upload = chosen
    // A fading dialog would keep the focus, and the first letters of people who write on would be lost.
    DialogStandaloneStore.close(true)
  }
  const embed = choose(() => targets.embedFiles(files))
  const writeOn = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
    if (key.length > 1 || key === ' ' || ctrlKey || metaKey || altKey) return
    // The letter goes to what has the focus after this event.
    flushSync(embed)
    targets.focus()
  }
  window.addEventListener('keydown', writeOn, { capture: true })
  void showTipsDialog({
    title: t('insert-attachment-or-note'),
    content: t('paste-to-note-or-attachment'),
    onClose: () => {
      window.removeEventListener('keydown', writeOn, { capture: true })
      upload?.()
    },
    buttonSlot: (
      <>
        <Button className="ms-auto" onClick={embed}>
          {t('context')}
        </Button>
        <Button variant="primary" onClick={choose(() => targets.uploadFiles(files))}>
          {t('attachment')}
        </Button>
      </>
    ),
  })
}
