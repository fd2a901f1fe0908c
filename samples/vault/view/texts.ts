import { createTexts } from '../../sdk/createTexts.ts'
import de from '../locales/de.json' with { type: 'json' }
import en from '../locales/en.json' with { type: 'json' }
import simplified from '../locales/zh-CN.json' with { type: 'json' }
import traditional from '../locales/zh-TW.json' with { type: 'json' }

export const t = createTexts(en, simplified, traditional, { de })
