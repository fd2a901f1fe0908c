import { type MailKind, mailTexts } from './mailTexts.ts'
import type { Mail } from './outbox.ts'

/** The client sends its language in a header. */
export function accountMail(kind: MailKind, recipient: string, url: string, request?: Request): Mail {
  const locale = request?.headers.get('x-quenzo-locale') ?? 'en'
  const language = [locale, locale.replace(/-.*/, '')].find((code) => Object.hasOwn(mailTexts, code)) ?? 'en'
  const { subject = '', lead = '' } = mailTexts[language]?.[kind] ?? {}
  return { recipient, subject, text: `${lead}\n${linkFor(url, request)}` }
}

/** Begins as the page that asked: in a home network, phones know the service by another address than its own. */
function linkFor(url: string, request?: Request): string {
  const { pathname, search, searchParams } = new URL(url)
  // The library has checked where it leads.
  const page = URL.parse(searchParams.get('callbackURL') ?? '')
  return page && page.host === request?.headers.get('host') ? `${page.origin}${pathname}${search}` : url
}
