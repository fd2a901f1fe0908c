import en from '../locales/en.json' with { type: 'json' }
import simplified from '../locales/zh-CN.json' with { type: 'json' }
import traditional from '../locales/zh-TW.json' with { type: 'json' }

function messagesOf(locale = 'en') {
  if (!locale.startsWith('zh')) return en
  return /TW|HK|MO|Hant/i.test(locale) ? traditional : simplified
}

const messages = messagesOf(document.documentElement.dataset.quenzoLocale)

export const t = (key: keyof typeof en, count?: number) =>
  messages[key].replace('{{count}}', String(count ?? ''))
