import { usePluginOption } from 'platejs/react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'

/** Tells that an answer is about a part of the note, or that its end is missing. */
export function AnswerLimits() {
  const { t } = useTranslation()
  const isExcerpt = usePluginOption(AiChatPlugin, 'isExcerpt')
  const { brokenOff } = usePluginOption(AiChatPlugin, 'chat')
  return (
    <>
      {isExcerpt && (
        <p role="status" className="ai-progress">
          {t('ai-editor-part-read')}
        </p>
      )}
      {brokenOff === 'cut off' && (
        <p role="status" className="ai-progress">
          {t('ai-editor-cut-off')}
        </p>
      )}
    </>
  )
}
