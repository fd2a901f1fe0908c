import { use } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'

/** Marks the picture that stands for the note in lists. */
export function CoverMark({ url }: { url: string }) {
  const { t } = useTranslation()
  const { coverImageUrl } = use(EditorHostContext) ?? {}
  return url !== '' && coverImageUrl === url && <span className="media-cover">{t('current-cover')}</span>
}
