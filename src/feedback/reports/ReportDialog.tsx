import './reports.css'
import { type ReactNode, type RefObject, useEffect, useEffectEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { aboveAll } from '../../ui/controls/back/OverlayBackManager.ts'
import { OverlayDepth } from '../../ui/controls/back/useOverlayBack.tsx'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { focusEnd } from '../../ui/controls/fields/focusEnd.ts'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import type { useBugReport } from './useBugReport.ts'

interface ReportDialogProps {
  isOpen: boolean
  onClose: () => void
  title: string
  /** Shown once the report has been sent. */
  received: string
  /** Required: while it is empty, the button is disabled. */
  text: string
  field: RefObject<HTMLTextAreaElement | null>
  report: ReturnType<typeof useBugReport>
  onSend: () => void
  children: ReactNode
}

/** Frame of both report dialogs. It opens above the menu or dialog in which a text was picked, without closing that. */
export function ReportDialog({
  isOpen,
  onClose,
  title,
  received,
  text,
  field,
  report,
  onSend,
  children,
}: ReportDialogProps) {
  const { t } = useTranslation()
  const { isSuccess: isSent, isError, isPending, reset } = report
  // Not on close: the form would reappear during the closing animation.
  const resetLast = useEffectEvent(() => {
    if (!isPending) reset()
  })
  useEffect(() => {
    if (isOpen) resetLast()
  }, [isOpen])
  return (
    <OverlayDepth by={aboveAll}>
      <BackAwareModal
        isOpen={isOpen}
        onOpenChange={onClose}
        size="lg"
        placement="center"
        initialFocus={() => focusEnd(field.current)}
        classNames={{ wrapper: 'report-layer', backdrop: 'report-layer' }}
      >
        <PanelHeader>{title}</PanelHeader>
        <PanelBody className="flex flex-col gap-3 text-sm">
          {isSent ? (
            <p role="status">{received}</p>
          ) : (
            <>
              {children}
              {isError && (
                <p role="alert" className="text-danger">
                  {t('send-failed-retry')}
                </p>
              )}
            </>
          )}
        </PanelBody>
        <PanelFooter>
          <Button onClick={onClose}>{t(isSent ? 'close' : 'cancel')}</Button>
          {!isSent && (
            <AsyncButton
              variant="primary"
              isLoading={isPending}
              disabled={text.trim() === ''}
              onClick={onSend}
            >
              {t('send-feedback')}
            </AsyncButton>
          )}
        </PanelFooter>
      </BackAwareModal>
    </OverlayDepth>
  )
}
