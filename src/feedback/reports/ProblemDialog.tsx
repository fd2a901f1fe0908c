import { useRef } from 'react'
import { getCapturedLogs } from '../../platform/consoleCapture.ts'
import { typedSince } from '../../platform/typedSince.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextArea } from '../../ui/controls/fields/TextArea.tsx'
import { useKept } from '../useKept.ts'
import { ReportDialog } from './ReportDialog.tsx'
import { pageAddress } from './translationFeedback.ts'
import { useBugReport } from './useBugReport.ts'

const draft = { last: '' }

interface ProblemDialogProps {
  isOpen: boolean
  onClose: () => void
}

/** Reports a problem with the captured console output. Keeps an unsent draft when it closes. */
export function ProblemDialog({ isOpen, onClose }: ProblemDialogProps) {
  const { t } = useTranslation()
  const [text, setText] = useKept(draft)
  const field = useRef<HTMLTextAreaElement>(null)
  const report = useBugReport()

  function send() {
    const logs = getCapturedLogs()
    const input = {
      message: text.trim(),
      ...(logs.length > 0 && { logs }),
      url: pageAddress(),
      userAgent: navigator.userAgent,
    }
    report.mutate(input, { onSuccess: () => setText((current) => typedSince(text, current)) })
  }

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
        onChange={({ target }) => setText(target.value)}
      />
      <p className="text-muted text-xs">{t('bug-report-diagnostics-note')}</p>
    </ReportDialog>
  )
}
