import { type MailKind, mailTexts } from './mailTexts.ts'
import type { Mail } from './outbox.ts'

/** The client sends its language in a header. */
export function accountMail(kind: MailKind, recipient: string, url: string, request?: Request): Mail {
  const locale = request?.headers.get('x-quenzo-locale') ?? 'en'
  const language = [locale, locale.replace(/-.*/, '')].find((code) => Object.hasOwn(mailTexts, code)) ?? 'en'
  const { subject = '', lead = '' } = mailTexts[language]?.[kind] ?? {}
  return { recipient, subject, text: `${lead}\n${url}` }
}
