import type { Mail } from './outbox.ts'

type MailKind = 'verification' | 'reset'

const words: Record<'en' | 'zh', Record<MailKind, { subject: string; lead: string }>> = {
  en: {
    verification: {
      subject: 'Verify your email',
      lead: 'Open this link to verify your email and sign in to Quenzo:',
    },
    reset: {
      subject: 'Reset your password',
      lead: 'Open this link to choose a new password. If you did not ask for it, ignore this mail:',
    },
  },
  zh: {
    verification: { subject: '验证你的邮箱', lead: '打开此链接即可验证邮箱并登录 Quenzo：' },
    reset: { subject: '重置密码', lead: '打开此链接设置新密码。如果不是你本人操作，请忽略这封邮件：' },
  },
}

/** The sign-in screen names its language in a header, so that the mail speaks it too. */
export function accountMail(kind: MailKind, recipient: string, url: string, request?: Request): Mail {
  const language = request?.headers.get('x-quenzo-locale')?.startsWith('zh') ? 'zh' : 'en'
  const { subject, lead } = words[language][kind]
  return { recipient, subject, text: `${lead}\n${url}` }
}
