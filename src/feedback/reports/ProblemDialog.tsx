import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { getCapturedLogs } from '../../platform/consoleCapture.ts'
import { fieldDraft } from '../../stores/unsent/messageDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useUnsentText } from '../../transport/useUnsentText.ts'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { ReportDialog } from './ReportDialog.tsx'
import { pageAddress } from './translationFeedback.ts'
import { useBugReport } from './useBugReport.ts'

interface ProblemDialogProps {
  isOpen: boolean
  onClose: () => void
}

/** Reports a problem with the captured console output. */
export const ProblemDialog = observer(function ProblemDialog({ isOpen, onClose }: ProblemDialogProps) {
  const { t } = useTranslation()
  const textArea = useRef<HTMLTextAreaElement>(null)
  const report = useBugReport(isOpen, t('bug-report-received'))
  const { text, field, send } = useUnsentText(fieldDraft('problem report'), (content, { id }) => {
    const logs = getCapturedLogs()
    return report.mutateAsync({
      id,
      message: content.trim(),
      ...(logs.length > 0 && { logs }),
      url: pageAddress(),
      userAgent: navigator.userAgent,
    })
  })

  return (
    <ReportDialog
      isOpen={isOpen}
      onClose={onClose}
      title={t('report-a-problem')}
      received={t('bug-report-received')}
      text={text}
      field={textArea}
      report={report}
      onSend={send}
    >
      <TextArea
        ref={textArea}
        aria-label={t('report-a-problem')}
        placeholder={t('bug-report-placeholder')}
        rows={4}
        maxRows={10}
        readOnly={report.isPending}
        {...field}
      />
      <p className="text-muted text-xs">{t('bug-report-diagnostics-note')}</p>
    </ReportDialog>
  )
})
