import { useTranslation } from '../../texts/useTranslation.ts'
import type { FormProps } from './authForm.ts'
import { LinkButton } from './LinkButton.tsx'
import { resendVerification } from './requestMail.ts'

/** What the last action left to say. */
export function Notice({ form, change }: FormProps) {
  const { t } = useTranslation()
  return (
    // Always there, or screen readers would miss its first text. Empty, it gives back the gap around it.
    <div role="status" className="text-balance text-center text-success empty:-mt-6">
      {form.notice && <p>{form.notice}</p>}
      {form.notice?.toLowerCase().includes('verify') && (
        <LinkButton disabled={form.busy !== undefined} onClick={() => resendVerification(form, change)}>
          {t('resend-verification')}
        </LinkButton>
      )}
    </div>
  )
}
