import { useReadOnly } from 'platejs/react'
import { use } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'

/** Marks the picture that stands for the note in lists, while the note is edited. */
export function CoverMark({ url }: { url: string }) {
  const { t } = useTranslation()
  const isReadOnly = useReadOnly()
  const { coverImageUrl } = use(EditorHostContext) ?? {}
  const isCover = url !== '' && coverImageUrl === url
  return isCover && !isReadOnly && <span className="media-cover">{t('current-cover')}</span>
}
