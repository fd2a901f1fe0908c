import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { getCapturedLogs } from '../../platform/consoleCapture.ts'
import { changeMessageDraft, messageDraft, sendMessageDraft } from '../../stores/unsent/messageDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { ReportDialog } from './ReportDialog.tsx'
import { pageAddress } from './translationFeedback.ts'
import { useBugReport } from './useBugReport.ts'

const draft = 'problem report'

interface ProblemDialogProps {
  isOpen: boolean
  onClose: () => void
}

/** Reports a problem with the captured console output. What is written stays on the device until it is sent. */
export const ProblemDialog = observer(function ProblemDialog({ isOpen, onClose }: ProblemDialogProps) {
  const { t } = useTranslation()
  const { content: text } = messageDraft(draft)
  const field = useRef<HTMLTextAreaElement>(null)
  const report = useBugReport(isOpen, t('bug-report-received'))

  const send = () =>
    sendMessageDraft(draft, (content) => {
      const logs = getCapturedLogs()
      return report.mutateAsync({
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
      field={field}
      report={report}
      onSend={send}
    >
      <TextArea
        ref={field}
        aria-label={t('report-a-problem')}
        placeholder={t('bug-report-placeholder')}
        rows={4}
        maxRows={10}
        value={text}
        readOnly={report.isPending}
        onChange={({ target }) => changeMessageDraft(draft, { content: target.value })}
      />
      <p className="text-muted text-xs">{t('bug-report-diagnostics-note')}</p>
    </ReportDialog>
  )
})
