import { isChinese } from '../../../texts/language.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'

// Release notes exist in two languages only. The dialog's own texts use the same, so as not to mix languages.
const releaseNoteTexts = {
  zh: {
    newVersion: '新版本',
    update: '更新',
    releaseNotes: '更新日志',
    description: '看看 Quenzo 最近新增、优化和修复了什么。',
    latest: '最新',
    types: { feature: '新增', improvement: '优化', fix: '修复', maintenance: '维护' },
  },
  en: {
    newVersion: 'New version',
    update: 'Update',
    releaseNotes: 'Release notes',
    description: 'See what is new, improved, and fixed in Quenzo.',
    latest: 'Latest',
    types: { feature: 'New', improvement: 'Improved', fix: 'Fixed', maintenance: 'Maintenance' },
  },
}

export function useReleaseNoteTexts() {
  const { language: shown } = useTranslation()
  const language: 'zh' | 'en' = isChinese(shown) ? 'zh' : 'en'
  return { language, texts: releaseNoteTexts[language] }
}
