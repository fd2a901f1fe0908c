import type { EditorStore } from '../../editor/composer/EditorStore.ts'
import { translations } from '../../texts/translations.ts'
import { Button } from '../../ui/controls/Button.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { showTipsDialog } from '../../ui/overlays/tipsDialog/showTipsDialog.tsx'

/** Pasted files can belong into the text or beside it: only their writer knows. */
export function askWhereTo(files: File[], store: EditorStore) {
  const { t } = translations
  const answer = (upload: () => unknown) => () => {
    DialogStandaloneStore.close()
    void upload()
  }
  void showTipsDialog({
    title: t('insert-attachment-or-note'),
    content: t('paste-to-note-or-attachment'),
    buttonSlot: (
      <>
        <Button className="ms-auto" onClick={answer(() => store.embedFiles(files))}>
          {t('context')}
        </Button>
        <Button variant="primary" onClick={answer(() => store.uploadFiles(files))}>
          {t('attachment')}
        </Button>
      </>
    ),
  })
}
