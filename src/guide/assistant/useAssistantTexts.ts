import { chineseOrEnglish } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

const assistantTexts = {
  en: {
    trigger: 'Quenzo assistant, click or drag',
    title: 'Quenzo Assistant',
    close: 'Close Quenzo assistant',
    start: 'Start a conversation',
    startHint: 'Ask Quenzo anything, or create from your notes.',
  },
  zh: {
    trigger: 'Quenzo AI 助手，可点击或拖动',
    title: 'Quenzo 助手',
    close: '关闭 Quenzo 助手',
    start: '开始对话',
    startHint: '问问 Quenzo，或者让它帮你整理与创作。',
  },
  'zh-TW': {
    trigger: 'Quenzo AI 助手，可點擊或拖曳',
    title: 'Quenzo 助手',
    close: '關閉 Quenzo 助手',
    start: '開始對話',
    startHint: '問問 Quenzo，或者讓它幫你整理與創作。',
  },
}

type AssistantTexts = (typeof assistantTexts)['en']

export function useAssistantTexts(): AssistantTexts {
  const { language } = useTranslation()
  return assistantTexts[chineseOrEnglish(language)]
}
