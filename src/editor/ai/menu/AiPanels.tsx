import type { ReactNode } from 'react'
import { isChinese } from '../../../texts/language.ts'
import { shownLanguage } from '../../../texts/shownLanguage.ts'
import { type TextPair, textIn } from '../../../texts/textPair.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { describeAiRequestError } from '../../../transport/chat/describeAiRequestError.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { PageLink } from '../../../ui/controls/PageLink.tsx'

const inWords = (text: TextPair) => textIn(shownLanguage())(text)

interface NoticeProps {
  role: 'status' | 'alert'
  title: string
  description?: string
  image?: 'error'
  /** Its buttons. */
  children: ReactNode
}

const Notice = ({ role, title, description, image, children }: NoticeProps) => (
  <div role={role} dir="auto" className="ai-notice" data-ai-image-status={image}>
    <strong>{title}</strong>
    {description && <p>{description}</p>}
    <div className="ai-notice-buttons">{children}</div>
  </div>
)

export function AiIllustrationGenerating() {
  const { t } = useTranslation()
  return (
    <div role="status" aria-live="polite" className="ai-progress" data-ai-image-status="generating">
      <LoadingIcon size={16} />
      {t('generating-image')}
    </div>
  )
}

export function AiIllustrationError({ message, onDismiss }: { message: string; onDismiss: () => void }) {
  const { t } = useTranslation()
  return (
    <Notice role="alert" image="error" title={t('ai-editor-illustration-failed')} description={message}>
      <Button onClick={onDismiss}>{t('ai-editor-dismiss')}</Button>
    </Notice>
  )
}

interface AiNoChangesNoticeProps {
  onDismiss: () => void
  onRetry: () => void
}

export const AiNoChangesNotice = ({ onDismiss, onRetry }: AiNoChangesNoticeProps) => (
  <Notice
    role="status"
    title={inWords({ en: 'No visible changes were generated', zh: '这次没有产生可见修改' })}
    description={inWords({
      en: 'The original text is unchanged. Retry to generate a real revision.',
      zh: '原文保持不变，不会误让你接受空结果。可以重试一次。',
    })}
  >
    <Button variant="primary" onClick={onRetry}>
      {inWords({ en: 'Try again', zh: '重新优化' })}
    </Button>
    <Button onClick={onDismiss}>{inWords({ en: 'Cancel', zh: '取消' })}</Button>
  </Notice>
)

interface AiRequestErrorNoticeProps extends AiNoChangesNoticeProps {
  error: Error
}

export function AiRequestErrorNotice({ error, onDismiss, onRetry }: AiRequestErrorNoticeProps) {
  const { title, description } = describeAiRequestError(error, isChinese(shownLanguage()))
  return (
    <Notice role="alert" title={title} description={description}>
      <Button variant="primary" data-ai-decision onClick={onRetry}>
        {inWords({ en: 'Retry', zh: '重试' })}
      </Button>
      {/* Phones have no Escape, and half an answer holds the note back from being sent. */}
      <Button onClick={onDismiss}>{inWords({ en: 'Cancel', zh: '取消' })}</Button>
      <PageLink className="button" data-variant="secondary" to="/settings?tab=ai">
        {inWords({ en: 'AI settings', zh: 'AI 设置' })}
      </PageLink>
    </Notice>
  )
}
