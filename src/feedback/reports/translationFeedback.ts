import { randomUuid } from '../../platform/randomUuid.ts'
import { translations } from '../../texts/translations.ts'
import {
  describeDomPath,
  describeFeedbackElement,
  feedbackElementText,
  findTranslationKeys,
} from './pageTexts.ts'

/** The text whose translation is reported. */
export interface TranslationFeedbackTarget {
  /** Of its report. Older clients kept none. */
  id?: string
  currentText: string
  locale: string
  translationKeys: string[]
  elementDescription: string
  domPath: string
  url: string
}

export const pageAddress = () => window.location.pathname + window.location.search

export function describeTarget(element: Element): TranslationFeedbackTarget {
  const currentText = feedbackElementText(element)
  const locale = translations.resolvedLanguage
  return {
    id: randomUuid(),
    currentText,
    locale,
    translationKeys: findTranslationKeys(Object.fromEntries(translations.textsOf(locale)), currentText),
    elementDescription: describeFeedbackElement(element),
    domPath: describeDomPath(element),
    url: pageAddress(),
  }
}

export const formatTranslationFeedback = (target: TranslationFeedbackTarget, suggestion: string) =>
  [
    '[translation-feedback]',
    `Locale: ${target.locale}`,
    `Translation key: ${target.translationKeys.join(', ') || 'Not detected'}`,
    `Element: ${target.elementDescription}`,
    `DOM path: ${target.domPath}`,
    '',
    'Current text:',
    target.currentText,
    '',
    'Suggested translation:',
    suggestion,
  ].join('\n')
