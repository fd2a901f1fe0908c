import { translations } from '../../texts/translations.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'

interface PasteTargets {
  /** Inserts the files into the text. */
  embedFiles: (files: File[]) => unknown
  /** Adds the files as attachments. */
  uploadFiles: (files: File[]) => unknown
}

/** Asks whether pasted files should be inserted into the text or attached to the note. */
export function askPasteTarget(files: File[], targets: PasteTargets) {
  const { t } = translations
  let upload: (() => unknown) | undefined
  const choose = (chosen: () => unknown) => () => {
    upload = chosen
    // A fading dialog would keep the focus, and the first letters of people who write on would be lost.
    DialogStandaloneStore.close(true)
  }
  void showTipsDialog({
    title: t('insert-attachment-or-note'),
    content: t('paste-to-note-or-attachment'),
    onClose: () => void upload?.(),
    buttonSlot: (
      <>
        <Button className="ms-auto" onClick={choose(() => targets.embedFiles(files))}>
          {t('context')}
        </Button>
        <Button variant="primary" onClick={choose(() => targets.uploadFiles(files))}>
          {t('attachment')}
        </Button>
      </>
    ),
  })
}
