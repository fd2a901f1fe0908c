import { useTranslation } from '../../../texts/useTranslation.ts'
import { dayInWords } from './dayInWords.ts'

/** A day as the editor stores it, or a date as somebody wrote it. */
export function DateText({ value }: { value: string }) {
  const { i18n } = useTranslation()
  const day = dayInWords(value, new Date(), i18n.language)
  return (
    <time className="date" dateTime={day && value}>
      {day ?? value}
    </time>
  )
}
