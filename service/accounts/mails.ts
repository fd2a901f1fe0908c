import type { Mail } from './outbox.ts'

type MailKind = 'verification' | 'reset'

const words: Record<'en' | 'zh' | 'zh-TW', Record<MailKind, { subject: string; lead: string }>> = {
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
  'zh-TW': {
    verification: { subject: '驗證你的電子郵件', lead: '開啟此連結即可驗證電子郵件並登入 Quenzo：' },
    reset: { subject: '重設密碼', lead: '開啟此連結設定新密碼。如果不是你本人操作，請忽略這封郵件：' },
  },
}

function languageOf(locale: string): keyof typeof words {
  if (locale === 'zh-TW') return locale
  return locale.startsWith('zh') ? 'zh' : 'en'
}

/** The client sends its language in a header. */
export function accountMail(kind: MailKind, recipient: string, url: string, request?: Request): Mail {
  const { subject, lead } = words[languageOf(request?.headers.get('x-quenzo-locale') ?? 'en')][kind]
  return { recipient, subject, text: `${lead}\n${url}` }
}
