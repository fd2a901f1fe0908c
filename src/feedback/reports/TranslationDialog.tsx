import { useRef, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { ReportDialog } from './ReportDialog.tsx'
import { forgetTranslation, keepTranslation, translationDraft } from './translationDraft.ts'
import { formatTranslationFeedback, type TranslationFeedbackTarget } from './translationFeedback.ts'
import { useBugReport } from './useBugReport.ts'

interface TranslationDialogProps {
  isOpen: boolean
  onClose: () => void
  /** Must stay set during the closing animation. */
  target: TranslationFeedbackTarget
  onPickAnother: () => void
}

/** Form for a better translation of the picked text. */
export function TranslationDialog({ isOpen, onClose, target, onPickAnother }: TranslationDialogProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(() => translationDraft().content)
  const field = useRef<HTMLTextAreaElement>(null)
  const report = useBugReport(isOpen, t('translation-feedback-received'))
  const { id, currentText, translationKeys, url } = target

  function write(content: string) {
    setText(content)
    keepTranslation(content, target)
  }

  async function send() {
    const message = formatTranslationFeedback(target, text)
    try {
      // Not a callback of `mutate`, which is not called if the dialog unmounts first.
      await report.mutateAsync({ id, message, url, userAgent: navigator.userAgent })
      forgetTranslation()
    } catch {
      // The dialog says so.
    }
  }

  return (
    <ReportDialog
      isOpen={isOpen}
      onClose={onClose}
      title={t('translation-feedback-title')}
      received={t('translation-feedback-received')}
      text={text}
      field={field}
      report={report}
      onSend={send}
    >
      <div className="field">
        <span className="field-label">{t('selected-text')}</span>
        <p className="picked-text">{currentText}</p>
        {translationKeys.length > 0 && (
          <p className="picked-keys" title={translationKeys.join(', ')}>
            {translationKeys.join(', ')}
          </p>
        )}
      </div>
      <TextArea
        ref={field}
        label={t('suggested-translation')}
        placeholder={t('suggested-translation-placeholder')}
        rows={3}
        maxRows={8}
        maxLength={1000}
        value={text}
        readOnly={report.isPending}
        onChange={(event) => write(event.target.value)}
      />
      <p className="text-muted text-xs">{t('translation-feedback-note')}</p>
      <button
        type="button"
        className="self-start text-primary-text hover:underline max-md:min-h-10"
        onClick={onPickAnother}
      >
        {t('select-another-text')}
      </button>
    </ReportDialog>
  )
}
