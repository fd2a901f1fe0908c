import type { SyntheticEvent } from 'react'
import { flushSync } from 'react-dom'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { translations } from '../../texts/translations.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'

interface PasteTargets {
  /** Inserts the files into the text. */
  embedFiles: (files: File[]) => unknown
  /** Adds the files as attachments. */
  uploadFiles: (files: File[]) => unknown
  /** Inserts words at the caret, and returns there. */
  insertMarkdown: (text: string) => void
}

/**
 * Asks whether pasted files should be inserted into the text or attached to the note. Who writes on without an answer has them in
 * the text.
 */
export function askPasteTarget(files: File[], targets: PasteTargets) {
  const { t } = translations
  const text = document.activeElement
  let upload: (() => unknown) | undefined
  const choose = (chosen: () => unknown) => () => {
    upload = chosen
    DialogStandaloneStore.close()
  }
  const embed = choose(() => targets.embedFiles(files))
  const writeOn = (text: string) => {
    flushSync(embed)
    targets.insertMarkdown(text)
  }
  void showTipsDialog({
    title: t('insert-attachment-or-note'),
    content: t('paste-to-note-or-attachment'),
    // A fading dialog would keep the focus, and the first letters of people who write on would be lost.
    instantExit: true,
    // The dialog notices what had the focus only after its own field has taken it.
    finalFocus: () => (text instanceof HTMLElement ? text : null),
    onClose: () => void upload?.(),
    buttonSlot: (
      <>
        <WritingField label={t('context')} onEnter={embed} onWrite={writeOn} />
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

interface WritingFieldProps {
  label: string
  onEnter: () => void
  onWrite: (text: string) => void
}

/** Has the focus at first, unseen. Only a field gets composed characters, such as "ê" or Chinese ones. */
function WritingField({ label, onEnter, onWrite }: WritingFieldProps) {
  const handOver = ({ currentTarget: field }: SyntheticEvent<HTMLInputElement>) => {
    const { value } = field
    field.value = ''
    if (value) onWrite(value)
  }
  return (
    <input
      // biome-ignore lint/a11y/noAutofocus: people are writing
      autoFocus
      className="sr-only"
      aria-label={label}
      // No keyboard on the screen.
      inputMode="none"
      onInput={(event) => !event.nativeEvent.isComposing && handOver(event)}
      onCompositionEnd={handOver}
      onKeyDown={({ key, nativeEvent }) => key === 'Enter' && !isForInputMethod(nativeEvent) && onEnter()}
    />
  )
}
